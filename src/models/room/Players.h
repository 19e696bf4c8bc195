#pragma once

#include "models/json/Model.h"
#include "models/room/Types.h"

namespace veloria::models {

VELORIA_ENUM(OnlinePlayerType, std::uint8_t, None, Bot, Player, Visitor)

// How far a player is connected to the game. `Syncing` means that they are still catching up with it; the table marks
// such players.
VELORIA_ENUM(OnlinePlayerState, std::uint8_t, None, Synced, Syncing, Left)

VELORIA_ENUM(GameHistoryType, std::int32_t, Lose, Win)

// The results of a player's last games on one map, the oldest first.
struct GameHistoryMode {
  Text gameMode = nullptr;
  List<GameHistoryType> history = nullptr;

  static const Members members;
};

// A player's recent results. The device's own copy holds them as numbers: ToString(history, Writer::Enums::AsNumbers).
struct GameHistory {
  List<GameHistoryMode> modes = nullptr;
  std::int32_t wins = 0;
  std::int32_t lose = 0;

  static const Members members;
};

// Combines the two borders of a player's picture into the number `RoomOnlinePlayer::border`. A legendary border, from 0
// on, replaces the border of the player's level.
constexpr std::int32_t PackBorder(int level, int legendary) { return legendary >= 0 ? -legendary - 2 : level; }

// A player, computer player or spectator, as the others in the room see them.
struct RoomOnlinePlayer {
  Text playerId;
  Text name;
  Text clanId;  // null for a player without a clan
  // The border of the player's picture. From 0 on it is the border of a level, and -1 is the king's border. A number n
  // below -1 stands for the legendary border -n - 2.
  std::int32_t border = 0;
  std::int32_t avatar = -1;
  std::int32_t level = 1;
  std::int32_t pitchLevel = 0;
  std::int32_t diceId = 0;
  std::int32_t nutId = 0;
  std::uint8_t firstJoinOrder = 0;  // decides on the seats; whoever came first has 1
  bool canClaimDuelCups = false;
  OnlinePlayerType playerType = OnlinePlayerType::None;
  OnlinePlayerState playerState = OnlinePlayerState::None;
  VerificationType verificationType = VerificationType::None;
  std::optional<GameHistory> gameHistory;
  bool isSaveGameEnabled = false;
  float tournamentBoosterMultiplier = 0;

  static const Members members;
};

// A table can have players who are residents: people of the services, for whom the services play. Their
// `firstJoinOrder` begins at 80, after that of all other people. That of computer players begins at 100.
inline constexpr std::uint8_t firstResidentOrder = 80;
inline constexpr std::uint8_t firstComputerOrder = 100;

// Whether this player is such a resident.
constexpr bool IsResident(const RoomOnlinePlayer& player) {
  return player.playerType == OnlinePlayerType::Player && player.firstJoinOrder >= firstResidentOrder &&
         player.firstJoinOrder < firstComputerOrder;
}

// A number by which the players of a list are sorted to take their seats. All people come first, in the order of the
// list; the computer players follow.
constexpr int SeatingOrder(const RoomOnlinePlayer& player) {
  return player.firstJoinOrder < firstComputerOrder ? 0 : player.firstJoinOrder;
}

// All players of a room. Lies in the room's property "room_players_data".
struct RoomPlayersData {
  List<RoomOnlinePlayer> onlinePlayers;

  static const Members members;
};

}  // namespace veloria::models
