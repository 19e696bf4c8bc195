#pragma once

#include <string>
#include <utility>

#include "models/json/Packing.h"
#include "models/room/Ludo.h"
#include "models/room/Notices.h"
#include "models/room/RoomMetaData.h"
#include "models/room/RoomRoundData.h"
#include "models/room/Spectators.h"
#include "models/room/ZoruZada.h"

namespace veloria::models {

// For each type of record, the name of the room's or player's property in which it is stored, and the name that the log
// uses for it.
template <Model Record>
struct RecordPlace;
#define VELORIA_RECORD_PLACE(Record, key_, name_) \
  template <>                                     \
  struct RecordPlace<Record> {                    \
    static constexpr const char* key = key_;      \
    static constexpr const char* name = name_;    \
  };
VELORIA_RECORD_PLACE(RoomMetaData, "room_meta_data", "RoomMetaData")
VELORIA_RECORD_PLACE(RoomRoundData, "room_round_data", "RoomRoundData")
VELORIA_RECORD_PLACE(RoomPlayersData, "room_players_data", "RoomPlayers")
VELORIA_RECORD_PLACE(RoomLockHand, "room_lock_hand_data", "RoomLockPlayerHand")
VELORIA_RECORD_PLACE(RoomPlayerPredictionData, "room_players_prediction_data", "RoomPlayersPrediction")
VELORIA_RECORD_PLACE(RoomPlayerDonationData, "room_players_donation_data", "RoomPlayersDonation")
VELORIA_RECORD_PLACE(zoruzada::RoomStaticData, "room_static_data", "RoomStaticData")
VELORIA_RECORD_PLACE(zoruzada::RoomDynamicData, "room_dynamic_data", "RoomDynamicData")
VELORIA_RECORD_PLACE(ludo::RoomDynamicData, "room_dynamic_data", "LudoRoomDynamicData")
VELORIA_RECORD_PLACE(PlayerMessageData, "player_message_data", "PlayerMessageData")
#undef VELORIA_RECORD_PLACE

template <Model Record>
inline constexpr const char* propertyOf = RecordPlace<Record>::key;

// Makes the room property that stores a record, for use in a list of properties: Properties{{"game_mode", map},
// models::Property(meta)}.
template <Model Record>
std::pair<const std::string, std::string> Property(const Record& record) {
  return {propertyOf<Record>, Serialize(record)};
}

}  // namespace veloria::models
