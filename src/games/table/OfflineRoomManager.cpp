#include "games/table/OfflineRoomManager.h"

#include <filesystem>

#include "base/Clock.h"
#include "base/Log.h"
#include "base/Random.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "models/json/Packing.h"
#include "player/PlayerData.h"
#include "player/economy/ProfileUpload.h"
#include "services/settings/GameSettings.h"

namespace veloria {

namespace {

constexpr const char* metaKey = "cached_room_meta_data";
// The preference with the state of the running game where there is no file with it: older versions of the program saved
// it here, and the player's record brings it back.
constexpr const char* roundKey = "cached_room_round_data";
constexpr const char* idKey = "offline_game_number";  // earlier versions of the program counted the games
constexpr const char* modeKey = "offline_rejoin_game_mode";
constexpr const char* luckyKey = "offline_rejoin_lucky";
constexpr const char* rewardKey = "offline_rejoin_reward";
constexpr const char* warningKey = "offline_leave_warning_rejoin";

// The path of the file that holds the state of the running offline game. The file is written after every move. Its
// first line is the id of the game, so that the file of another game is recognised and ignored. That may be the game of
// another player, who has used this device before.
std::string RoundPath() { return Application::DataFolder() + "/offline-game"; }
std::string IdLine() { return Preferences::GetString(idKey, "0") + "\n"; }

Clock::time_point sentAt;  // when the back end has last got the running game; zero for a new game

// Sends the running game with the player's record, by which a browser that has forgotten everything gets it back. Once
// a minute is enough, since each upload holds the whole record.
void SendNowAndThen(const models::OfflineRoomRoundData& round) {
  if (sentAt != Clock::time_point() && Clock::now() - sentAt < std::chrono::minutes(1)) return;
  sentAt = Clock::now();
  PlayerData::Save(roundKey, models::Serialize(round));
  PlayerData::Save(metaKey, Preferences::GetString(metaKey));
  PlayerData::Save(idKey, Preferences::GetString(idKey));
  for (const char* const key : {modeKey, luckyKey, rewardKey}) {
    if (Preferences::Has(key)) PlayerData::Save(key, Preferences::GetInt(key));
  }
  ProfileUpload::SaveOnline();
}

}  // namespace

void OfflineRoomManager::SetRoomMetaData(const models::OfflineRoomMetaData& meta) {
  Preferences::SetString(metaKey, models::Serialize(meta));
  Preferences::SetString(idKey, NewRandomId());
  PlayerData::Remove(roundKey);
  sentAt = {};
}

void OfflineRoomManager::SetRoomRoundData(const models::OfflineRoomRoundData& round) {
  log::Guard("Running game", [&] { WriteFile(RoundPath(), IdLine() + models::Serialize(round)); });
}

std::optional<models::OfflineRoomMetaData> OfflineRoomManager::GetRoomMetaData() {
  const std::string text = Preferences::GetString(metaKey);
  return text.empty() ? std::nullopt : models::Deserialize<models::OfflineRoomMetaData>(text);
}

std::optional<models::OfflineRoomRoundData> OfflineRoomManager::GetRoomRoundData() {
  const std::string id = IdLine();
  const std::string file = ReadFile(RoundPath()).value_or("");
  const std::string text = file.starts_with(id) ? file.substr(id.size()) : Preferences::GetString(roundKey);
  return text.empty() ? std::nullopt : models::Deserialize<models::OfflineRoomRoundData>(text);
}

void OfflineRoomManager::Keep(const std::optional<models::OfflineRoomRoundData>& round) {
  // Offline games are only saved if the app's configuration allowed players to continue them later when the game began.
  if (round && OfflineGameHelper::RejoinGameMode() == OfflineGameHelper::canRejoin) {
    SetRoomRoundData(*round);
    OfflineGameHelper::SetOfflineLeaveWarningRejoin(true);
    SendNowAndThen(*round);
  }
  Preferences::Save();
}

void OfflineRoomManager::ResetRejoinProperties() {
  for (const char* const key : {metaKey, idKey, roundKey, modeKey, luckyKey, rewardKey}) {
    if (Preferences::Has(key)) PlayerData::Remove(key);
  }
  std::error_code isMissing;
  std::filesystem::remove(RoundPath(), isMissing);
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
