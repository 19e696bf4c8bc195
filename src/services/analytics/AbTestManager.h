#pragma once

#include <cstdint>
#include <string>

namespace veloria {

// Decides to which group of an A/B test the player belongs, so that the game can behave differently for each group. The
// player stays in the same group until another test begins.
class AbTestManager {
 public:
  enum class AbTestType : std::int32_t { NotSet = 0, Default = 5 };

  // The name of the A/B test for which this version of the game was built.
  static inline std::string abTestConfigKey;

  // Finds the player's group in the A/B test. Must be called once after the game has started.
  static void SetupConfig();
  static AbTestType GetTestType() { return type_; }
  static bool IsAbTestReady() { return type_ != AbTestType::NotSet; }
  // The name of the A/B test that the server is running now; empty if there is none.
  static std::string RunningAbTestKey();

 private:
  static inline AbTestType type_ = AbTestType::NotSet;
};

}  // namespace veloria
