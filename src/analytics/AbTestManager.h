#pragma once

#include <cstdint>
#include <string>

namespace veloria {

// The group of the running A/B test that this player belongs to. Once given it stays until the test changes.
class AbTestManager {
 public:
  enum class AbTestType : std::int32_t { NotSet = 0, Default = 5 };

  // The test that this version of the game takes part in.
  static inline std::string abTestConfigKey;

  // Settles the group, once a run.
  static void SetupConfig();
  static AbTestType GetTestType() { return type_; }
  static bool IsAbTestReady() { return type_ != AbTestType::NotSet; }
  // The test that the server runs; empty when there is none.
  static std::string RunningAbTestKey();

 private:
  static inline AbTestType type_ = AbTestType::NotSet;
};

}  // namespace veloria
