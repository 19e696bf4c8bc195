/*
 * Settles the player's A/B test group once at game start, through a registered start step. A saved
 * group counts only if it was saved under the test name of this build. The setting for the running
 * test then decides whether that group applies or Default does.
 */
#include "services/analytics/AbTestManager.h"

#include "base/AtStart.h"
#include "base/Log.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"
#include "services/settings/Configuration.h"

namespace veloria {

namespace {

constexpr const char* testKey = "AB_TEST_CONFIG";
constexpr const char* groupKey = "AB_TEST_TYPE";

VELORIA_AT_START {
  StartSteps::Register("AbTestManager.Init", [] { AbTestManager::SetupConfig(); });
}

}  // namespace

std::string AbTestManager::RunningAbTestKey() { return Configuration::Setting("running_ab_test", std::string()); }

void AbTestManager::SetupConfig() {
  if (IsAbTestReady()) return log::Warning("AbTestManager -> A/B Test is Configured Before, so ignore it...");
  const int stored = Preferences::GetInt(groupKey);
  // A changed test name drops the saved group, so a number from one test isn't taken for a group
  // of the next.
  if (abTestConfigKey != Preferences::GetString(testKey, "DEFAULT")) {
    PlayerData::Remove(groupKey);
    PlayerData::Save(testKey, abTestConfigKey);
  } else if (stored != static_cast<int>(AbTestType::NotSet) && stored != static_cast<int>(AbTestType::Default)) {
    type_ = static_cast<AbTestType>(stored);
  }
  if (RunningAbTestKey() != abTestConfigKey) type_ = AbTestType::Default;
  // Default isn't saved, so a saved group outlasts a start at which another test is running: a 3
  // stays stored and applies again once the names match.
  if (type_ != AbTestType::Default) PlayerData::Save(groupKey, static_cast<int>(type_));
}

}  // namespace veloria
