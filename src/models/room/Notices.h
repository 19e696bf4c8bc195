#pragma once

#include "base/Enum.h"
#include "models/json/Model.h"

namespace veloria::models {

VELORIA_ENUM(RoomNotifyType, std::uint8_t, None, ReportPlayer, DisableHokmUI)

VELORIA_ENUM(MessageType, std::int32_t, NotSet, Panel, PopUp)

VELORIA_ENUM(MessageLevel, std::int32_t, NotSet, Normal, Warning, Error)

// Tells whether a player is prevented from playing cards at the moment, and which player. Stored in the room's property
// "room_lock_hand_data".
struct RoomLockHand {
  bool isLocked = false;
  Text playerId = nullptr;

  static const Members members;
};

// A message that one player's game sends to the games of the other players in the room.
struct RoomNotifyData {
  RoomNotifyType type = RoomNotifyType::None;
  Text payload = nullptr;

  static const Members members;
};

// A message of the server to one player. Stored in the player's property "player_message_data".
struct PlayerMessageData {
  MessageType type = MessageType::NotSet;
  MessageLevel level = MessageLevel::NotSet;
  Text textPayloadEn = nullptr;
  Text textPayloadFa = nullptr;
  bool kickPlayerOut = false;
  Dictionary<std::string, Text> properties = nullptr;

  static const Members members;
};

}  // namespace veloria::models
