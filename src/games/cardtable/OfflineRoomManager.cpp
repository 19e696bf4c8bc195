/*
 * Stores what is needed to go on with an interrupted offline game in the preferences. The room and
 * its round are two serialized records under separate keys, with flags beside them for the rejoin
 * mode, luck and the leave warning. A game can be resumed only when both records can be read, so
 * they are cleared together.
 */
#include "games/cardtable/OfflineRoomManager.h"

#include "app/GameManager.h"
#include "engine/platform/Preferences.h"
#include "models/json/Packing.h"

namespace veloria {

namespace {

constexpr const char* metaKey = "cached_room_meta_data";
constexpr const char* roundKey = "cached_room_round_data";
constexpr const char* modeKey = "offline_rejoin_game_mode";
constexpr const char* luckyKey = "offline_rejoin_lucky";
constexpr const char* warningKey = "offline_leave_warning_rejoin";

template <typename Record>
std::optional<Record> Read(const char* key) {
  // Empty text counts as nothing saved and is not parsed.
  const std::string text = Preferences::GetString(key);
  return text.empty() ? std::nullopt : models::Deserialize<Record>(text);
}

}  // namespace

void OfflineRoomManager::SetRoomMetaData(const models::OfflineRoomMetaData& meta) {
  Preferences::SetString(metaKey, models::Serialize(meta));
}
void OfflineRoomManager::SetRoomRoundData(const models::OfflineRoomRoundData& round) {
  Preferences::SetString(roundKey, models::Serialize(round));
}
std::optional<models::OfflineRoomMetaData> OfflineRoomManager::GetRoomMetaData() {
  return Read<models::OfflineRoomMetaData>(metaKey);
}
std::optional<models::OfflineRoomRoundData> OfflineRoomManager::GetRoomRoundData() {
  return Read<models::OfflineRoomRoundData>(roundKey);
}

// Drops both records and sets the flags back, so that no part of an old game can be combined with
// a new one.
void OfflineRoomManager::ResetRejoinProperties() {
  Preferences::Delete(metaKey);
  Preferences::Delete(roundKey);
  OfflineGameHelper::SetRejoinGameMode(0);
  OfflineGameHelper::SetRejoinLucky(false);
  OfflineGameHelper::SetOfflineLeaveWarningRejoin(false);
}

int OfflineGameHelper::RejoinGameMode() { return Preferences::GetInt(modeKey); }
void OfflineGameHelper::SetRejoinGameMode(int mode) { Preferences::SetInt(modeKey, mode); }
// Flags are kept as integers: true is written as 1, and any other number reads as false.
bool OfflineGameHelper::RejoinLucky() { return Preferences::GetInt(luckyKey) == 1; }
void OfflineGameHelper::SetRejoinLucky(bool isLucky) { Preferences::SetInt(luckyKey, isLucky); }
bool OfflineGameHelper::OfflineLeaveWarningRejoin() { return Preferences::GetInt(warningKey) == 1; }
void OfflineGameHelper::SetOfflineLeaveWarningRejoin(bool canRejoin) { Preferences::SetInt(warningKey, canRejoin); }
// Off unless the setting is exactly 1.
bool OfflineGameHelper::IsSyncingEnabled() { return GameManager::instance->Setting("offline_syncing", 0) == 1; }

}  // namespace veloria
