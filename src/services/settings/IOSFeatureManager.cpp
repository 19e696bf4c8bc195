/*
 * Turns one record of the app configuration into the flags that hide features. It looks up the
 * record by name in `Configuration::GameData`, so `Configuration::Read` must have run before.
 */
#include "services/settings/IOSFeatureManager.h"

#include "base/Log.h"
#include "services/settings/Configuration.h"

namespace veloria {

void IOSFeatureManager::LoadIOSFeatureData() {
  constexpr const char* recordName = "ios_new_package_config";
  const std::pair<const char*, bool*> flags[] = {{"global_chat", &isGlobalChatDisableForIOS},
                                                 {"cinema_comment", &isCinemaCommentDisableForIOS},
                                                 {"main_message", &isMainMessageDisableForIOS},
                                                 {"map_tutorial", &isMapTutorialDisableForIOS},
                                                 {"cinema_grids", &isCinemaGridDisableForIOS}};
  const Challenge* record = Challenge::Find(Configuration::GameData(), recordName);
  if (!record) return log::Error(std::string(recordName) + " Key Not Found In GameData");
  for (const auto& [name, isDisabled] : flags) {
    const Challenge::Step* step = record->FindStep(name);
    // Flags earlier in the table keep what was just read. If "main_message" is missing, the first
    // two are set and the last three stay unchanged.
    if (!step) return log::Error(std::string(name) + " Key Not Found In " + recordName);
    int enable = 0;
    // The setting says "enable" but the flag says "disabled", so 1 gives false and any other
    // number gives true. A value that can't be read leaves the flag alone, and the loop goes on.
    if (ChallengeStepUtil::TryGetWinConditionItemIntValue(step, "enable", enable)) *isDisabled = enable != 1;
  }
}

}  // namespace veloria
