#pragma once

#include <string>

#include "engine/platform/Preferences.h"
#include "models/room/RoomCreation.h"
#include "player/PlayerData.h"

namespace veloria {

// The game that the player was playing when it was interrupted, and to which they can return.
enum class RejoinGameModeEnum { None, Duel, SevenDevil, Normal, Uno, FourStones, ZoruZadaRoom, Mench, Shelem };

// One value that is stored about the online room in which the player is. If the connection is lost or the game is
// closed, the player can return to the room with these values, even on another device.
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
  // The id of the game map on which the game is played.
  static constexpr RejoinValue<std::string> roomName{"rejoin_room_name"};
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
  // When an online game begins, it is counted as lost until the player wins it. This is the id of the last room for
  // which that was done.
  static constexpr RejoinValue<std::string> countedRoomId{"counted_room_id"};
  static constexpr RejoinValue<bool> isRealTimeRoom{"velor_network_room"};

  // Stores the room of a game that begins, so that the player can return to it.
  static void SetOrUpdateRoomName(const std::string& roomId, const std::string& serverId,
                                  const models::OnlineGameModeData& recipe);
  // Stores that there is no room to which the player could return.
  static void ResetRejoinProperties();
  // Deletes what is stored for returning to this room. If the stored values are about another room, they are kept,
  // because the player may still have a seat there.
  static void Forget(const std::string& roomId);

  // Whether the player has lately paid the entry fee of this room. If so, they pay nothing when they return.
  static bool IsPaid(const std::string& roomId);
  static void NotePaid(const std::string& roomId);
  // Whether the player has paid for a seat in another room than this one, and can still return there.
  static bool HoldsSeatBeside(const std::string& roomId);
};

}  // namespace veloria
