#pragma once

#include <string>

#include "engine/platform/Preferences.h"
#include "models/room/RoomCreation.h"
#include "player/PlayerData.h"

namespace veloria {

// The kind of game to which a player returns after an interruption.
enum class RejoinGameModeEnum { None, Duel, SevenDevil, Normal, Uno, FourStones, ZoruZadaRoom, Mench, Shelem };

// One value that the device stores about the present online room. By these values the player finds the room again after
// a lost connection or a restart, or on another device.
template <typename T>
class RejoinValue {
 public:
  explicit constexpr RejoinValue(const char* key) : key_(key) {}

  T Get() const {
    if constexpr (std::is_same_v<T, std::string>) {
      return Preferences::GetString(key_);
    } else if constexpr (std::is_same_v<T, bool>) {
      return Preferences::GetInt(key_) == 1;
    } else {
      return static_cast<T>(Preferences::GetInt(key_));
    }
  }
  void Set(const T& value) const {
    if constexpr (std::is_same_v<T, std::string>) {
      PlayerData::Save(key_, value);
    } else {
      PlayerData::Save(key_, static_cast<int>(value));
    }
  }

 private:
  const char* const key_;
};

// Everything that the device stores about the last online room, so that the player can return to it. If the stored room
// id is empty, there is no room to return to.
struct RejoinRecord {
  static constexpr RejoinValue<std::string> roomId{"rejoin_room_id"};
  static constexpr RejoinValue<std::string> serverId{"rejoin_server_id"};
  static constexpr RejoinValue<std::string> roomName{"rejoin_room_name"};  // the id of the room's map
  static constexpr RejoinValue<std::string> roomPass{"rejoin_room_pass"};
  static constexpr RejoinValue<models::RoomType> roomType{"rejoin_room_type"};
  static constexpr RejoinValue<RejoinGameModeEnum> gameMode{"rejoin_game_mode"};
  static constexpr RejoinValue<std::string> mapName{"rejoin_map_name"};
  static constexpr RejoinValue<int> winCondition{"rejoin_win_condition"};
  static constexpr RejoinValue<int> playerCount{"rejoin_player_count"};
  static constexpr RejoinValue<models::LudoGameType> ludoGameType{"rejoin_ludo_game_type"};
  static constexpr RejoinValue<bool> shelemYasa{"rejoin_shelem_yasa"};
  static constexpr RejoinValue<bool> shelemScoreDeference{"rejoin_shelem_score_deference"};
  static constexpr RejoinValue<int> fee{"rejoin_fee"};
  static constexpr RejoinValue<bool> isChatAdmin{"rejoin_is_chat_admin"};
  static constexpr RejoinValue<std::string> playerProperties{"rejoin_player_properties"};
  static constexpr RejoinValue<bool> roomFeePayed{"room_fee_payed"};
  // The id of the room whose game is already counted as a defeat in the player's statistics, until they win it.
  static constexpr RejoinValue<std::string> countedRoomId{"counted_room_id"};
  static constexpr RejoinValue<bool> isRealTimeRoom{"velor_network_room"};

  // Stores the room of a game that begins, so that the player can return to it.
  static void SetOrUpdateRoomName(const std::string& roomId, const std::string& serverId,
                                  const models::OnlineGameModeData& recipe);
  // Stores that there is no room to which the player could return.
  static void ResetRejoinProperties();
  // Deletes the stored way back to this room. If another room is stored, it is kept, because a seat may be waiting
  // there.
  static void Forget(const std::string& roomId);

  // Whether the player has lately paid the entry fee of this room. If so, they pay nothing when they return.
  static bool IsPaid(const std::string& roomId);
  static void NotePaid(const std::string& roomId);
  // Whether a seat that the player has paid for is kept for them in a room other than this one.
  static bool HoldsSeatBeside(const std::string& roomId);
};

}  // namespace veloria
