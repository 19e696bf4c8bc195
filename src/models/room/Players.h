#pragma once

#include "models/json/Model.h"
#include "models/room/Types.h"

namespace veloria::models {

VELORIA_ENUM(OnlinePlayerType, std::uint8_t, None, Bot, Player, Visitor)

// Syncing players are catching up with the game; the table marks them.
VELORIA_ENUM(OnlinePlayerState, std::uint8_t, None, Synced, Syncing, Left)

VELORIA_ENUM(GameHistoryType, std::int32_t, Lose, Win)

// The results of the last games of one mode, the oldest first.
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

// The `border` below, of somebody who wears a legendary one from 0 on, or that of his level.
constexpr std::int32_t PackBorder(int level, int legendary) { return legendary >= 0 ? -legendary - 2 : level; }

// A participant of a room as the others see it: player, bot or spectator.
struct RoomOnlinePlayer {
  Text playerId;
  Text name;
  Text clanId;              // Null without a clan.
  std::int32_t border = 0;  // A level's border from 0 on; -1 the king's; -2 and below border pack -border - 2.
  std::int32_t avatar = -1;
  std::int32_t level = 1;
  std::int32_t pitchLevel = 0;
  std::int32_t diceId = 0;
  std::int32_t nutId = 0;
  std::uint8_t firstJoinOrder = 0;  // Seats are ordered by it; 1 came first.
  bool canClaimDuelCups = false;
  OnlinePlayerType playerType = OnlinePlayerType::None;
  OnlinePlayerState playerState = OnlinePlayerState::None;
  VerificationType verificationType = VerificationType::None;
  std::optional<GameHistory> gameHistory;
  bool isSaveGameEnabled = false;
  float tournamentBoosterMultiplier = 0;

  static const Members members;
};

// Where those sit whom the services play themselves though they are people, by `firstJoinOrder`: others come before,
// and computer players after them.
inline constexpr std::uint8_t firstResidentOrder = 80;
inline constexpr std::uint8_t firstComputerOrder = 100;

// Whether one of the people who live on the services was called to this table.
constexpr bool IsResident(const RoomOnlinePlayer& player) {
  return player.playerType == OnlinePlayerType::Player && player.firstJoinOrder >= firstResidentOrder &&
         player.firstJoinOrder < firstComputerOrder;
}

// By this the listed take their seats: first all who came, as they are listed, then the computer players.
constexpr int SeatingOrder(const RoomOnlinePlayer& player) {
  return player.firstJoinOrder < firstComputerOrder ? 0 : player.firstJoinOrder;
}

// The room property "room_players_data".
struct RoomPlayersData {
  List<RoomOnlinePlayer> onlinePlayers;

  static const Members members;
};

}  // namespace veloria::models
