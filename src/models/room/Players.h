#pragma once

#include "models/json/Model.h"
#include "models/room/Types.h"

namespace veloria::models {

VELORIA_ENUM(OnlinePlayerType, std::uint8_t, None, Bot, Player, Visitor)

// Whether a player is connected to the online game. `Syncing` means that they are back after an interruption and still
// receive the moves that they have missed.
VELORIA_ENUM(OnlinePlayerState, std::uint8_t, None, Synced, Syncing, Left)

VELORIA_ENUM(GameHistoryType, std::int32_t, Lose, Win)

// Whether a player has won or lost their last games on one game map, the oldest game first.
struct GameHistoryMode {
  Text gameMode = nullptr;
  List<GameHistoryType> history = nullptr;

  static const Members members;
};

// A player's recent wins and losses on all game maps. On the device this record is saved with numbers instead of names
// for the enumerations: ToString(history, Writer::Enums::AsNumbers).
struct GameHistory {
  List<GameHistoryMode> modes = nullptr;
  std::int32_t wins = 0;
  std::int32_t lose = 0;

  static const Members members;
};

// A player's picture has a border for their level, or a special ("legendary") one instead. Returns the number that
// stands for it in `RoomOnlinePlayer::border`. `legendary` is below 0 if the player has no special border.
constexpr std::int32_t PackBorder(int level, int legendary) { return legendary >= 0 ? -legendary - 2 : level; }

// A player, computer player or spectator, as the other people in the room see them.
struct RoomOnlinePlayer {
  Text playerId;
  Text name;
  Text clanId;  // the id of the player's clan; null if they have none
  // The border of the player's picture. From 0 on it is the border of a level, and -1 is the king's border. A number n
  // below -1 stands for the legendary border -n - 2.
  std::int32_t border = 0;
  std::int32_t avatar = -1;
  std::int32_t level = 1;
  std::int32_t pitchLevel = 0;
  std::int32_t diceId = 0;
  std::int32_t nutId = 0;
  // The player's place in the order in which people have entered the room, beginning with 1. It decides who gets which
  // seat.
  std::uint8_t firstJoinOrder = 0;
  bool canClaimDuelCups = false;
  OnlinePlayerType playerType = OnlinePlayerType::None;
  OnlinePlayerState playerState = OnlinePlayerState::None;
  VerificationType verificationType = VerificationType::None;
  std::optional<GameHistory> gameHistory;
  bool isSaveGameEnabled = false;
  float tournamentBoosterMultiplier = 0;

  static const Members members;
};

// The server fills free seats with residents, computer players that look like people, and with nameless computer
// players. Their `firstJoinOrder` begins at these numbers, so that they come after all real people: at 80 for residents
// whom a player has called to the table, at 90 for those who have sat down uncalled, and at 100 for nameless ones.
inline constexpr std::uint8_t firstResidentOrder = 80;
inline constexpr std::uint8_t firstUncalledOrder = 90;
inline constexpr std::uint8_t firstComputerOrder = 100;

// A table that waits for players names each friend who has got a link, and may have no account yet, by this, the id of
// whoever has sent the link, and a number.
inline constexpr std::string_view guestByLink = "link:";

// Whether this is a name that the game gives to newcomers, such as "Guest0579".
constexpr bool IsGivenName(std::string_view name) {
  constexpr std::string_view given = "Guest";
  return name.starts_with(given) && name.size() == given.size() + 4 &&
         name.find_first_not_of("0123456789", given.size()) == name.npos;
}

// Whether this player is a resident, a computer player that appears as a person.
constexpr bool IsResident(const RoomOnlinePlayer& player) {
  return player.playerType == OnlinePlayerType::Player && player.firstJoinOrder >= firstResidentOrder &&
         player.firstJoinOrder < firstComputerOrder;
}

// Whether this player only fills a seat of a waiting table until somebody comes: a resident whom nobody has called, or
// a nameless computer player.
constexpr bool IsFillingIn(const RoomOnlinePlayer& player) { return player.firstJoinOrder >= firstUncalledOrder; }

// Players are sorted by this number before they get their seats. People and those whom they have called come first and
// keep their order; the others follow.
constexpr int SeatingOrder(const RoomOnlinePlayer& player) { return IsFillingIn(player) ? player.firstJoinOrder : 0; }

// All players of a room. Stored in the room's property "room_players_data".
struct RoomPlayersData {
  List<RoomOnlinePlayer> onlinePlayers;

  static const Members members;
};

}  // namespace veloria::models
