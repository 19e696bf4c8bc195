#include "games/table/OfflineRoomManager.h"

#include <filesystem>

#include "base/Log.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "models/json/Packing.h"
#include "settings/GameSettings.h"

namespace veloria {

namespace {

constexpr const char* metaKey = "cached_room_meta_data";
constexpr const char* roundKey = "cached_room_round_data";  // where older versions saved the state of the round
constexpr const char* numberKey = "offline_game_number";
constexpr const char* modeKey = "offline_rejoin_game_mode";
constexpr const char* luckyKey = "offline_rejoin_lucky";
constexpr const char* rewardKey = "offline_rejoin_reward";
constexpr const char* warningKey = "offline_leave_warning_rejoin";

// The path of the file with the state of the round. It is a file of its own, because it is saved after every card. It
// begins with the number of its game, so that a file left over from another game is ignored.
std::string RoundPath() { return Application::DataFolder() + "/offline-game"; }
std::string NumberLine() { return std::to_string(Preferences::GetInt(numberKey)) + "\n"; }

}  // namespace

void OfflineRoomManager::SetRoomMetaData(const models::OfflineRoomMetaData& meta) {
  Preferences::SetString(metaKey, models::Serialize(meta));
  Preferences::SetInt(numberKey, Preferences::GetInt(numberKey) + 1);
  Preferences::Delete(roundKey);
}

void OfflineRoomManager::SetRoomRoundData(const models::OfflineRoomRoundData& round) {
  log::Guard("Running game", [&] { WriteFile(RoundPath(), NumberLine() + models::Serialize(round)); });
}

std::optional<models::OfflineRoomMetaData> OfflineRoomManager::GetRoomMetaData() {
  const std::string text = Preferences::GetString(metaKey);
  return text.empty() ? std::nullopt : models::Deserialize<models::OfflineRoomMetaData>(text);
}

std::optional<models::OfflineRoomRoundData> OfflineRoomManager::GetRoomRoundData() {
  const std::string number = NumberLine();
  const std::string text = ReadFile(RoundPath()).value_or(number + Preferences::GetString(roundKey));
  if (!text.starts_with(number) || text == number) return {};
  return models::Deserialize<models::OfflineRoomRoundData>(text.substr(number.size()));
}

void OfflineRoomManager::Keep(const std::optional<models::OfflineRoomRoundData>& round) {
  // Saves a game so that it can be continued later, if that was allowed when the game began.
  if (round && OfflineGameHelper::RejoinGameMode() == OfflineGameHelper::canRejoin) {
    SetRoomRoundData(*round);
    OfflineGameHelper::SetOfflineLeaveWarningRejoin(true);
  }
  Preferences::Save();
}

void OfflineRoomManager::ResetRejoinProperties() {
  Preferences::Delete(metaKey);
  Preferences::Delete(roundKey);
  Preferences::Delete(rewardKey);
  std::error_code isMissing;
  std::filesystem::remove(RoundPath(), isMissing);
  OfflineGameHelper::SetRejoinGameMode(0);
  OfflineGameHelper::SetRejoinLucky(false);
  OfflineGameHelper::SetOfflineLeaveWarningRejoin(false);
}

int OfflineGameHelper::RejoinGameMode() { return Preferences::GetInt(modeKey); }
void OfflineGameHelper::SetRejoinGameMode(int mode) { Preferences::SetInt(modeKey, mode); }
bool OfflineGameHelper::RejoinLucky() { return Preferences::GetInt(luckyKey) == 1; }
void OfflineGameHelper::SetRejoinLucky(bool isLucky) { Preferences::SetInt(luckyKey, isLucky); }
std::optional<int> OfflineGameHelper::RejoinReward() {
  return Preferences::Has(rewardKey) ? std::optional(Preferences::GetInt(rewardKey)) : std::nullopt;
}
void OfflineGameHelper::SetRejoinReward(int reward) { Preferences::SetInt(rewardKey, reward); }
bool OfflineGameHelper::OfflineLeaveWarningRejoin() { return Preferences::GetInt(warningKey) == 1; }
void OfflineGameHelper::SetOfflineLeaveWarningRejoin(bool canRejoin) { Preferences::SetInt(warningKey, canRejoin); }
bool OfflineGameHelper::IsSyncingEnabled() { return GameSettings::Setting("offline_syncing", 0) == 1; }

}  // namespace veloria
