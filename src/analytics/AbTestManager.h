#pragma once

#include <cstdint>
#include <string>

namespace veloria {

// Decides to which group of an A/B test the player belongs. The player stays in this group until the test changes.
class AbTestManager {
 public:
  enum class AbTestType : std::int32_t { NotSet = 0, Default = 5 };

  // The key of the test in which this version of the game takes part.
  static inline std::string abTestConfigKey;

  // Decides to which group of the test the player belongs. Must be called once in each run of the game.
  static void SetupConfig();
  static AbTestType GetTestType() { return type_; }
  static bool IsAbTestReady() { return type_ != AbTestType::NotSet; }
  // The key of the test that the server is running now, or an empty text.
  static std::string RunningAbTestKey();

 private:
  static inline AbTestType type_ = AbTestType::NotSet;
};

}  // namespace veloria
