/*
 * Turns a running Ludo game into a saved record and back. ToRecord copies the table as it stands,
 * while FromRecord starts from a new game and takes over just those entries that fit the settings.
 * The two must agree on OwnerOf, because that text tells whether a saved number still belongs to
 * the player whose turn it is.
 */
#include "games/ludo/table/LudoRecord.h"

#include <set>

namespace veloria {

using namespace rules::ludo;

namespace {

std::string OwnerOf(int seat) { return "Player_" + std::to_string(seat); }

// Whether a piece of this player can stand on a square. The squares all around the board are open to every piece, but
// the lane on which pieces come home only to those of one player.
bool CanStand(const Game& game, int seat, int place) {
  const Board board = game.GetBoard();
  return place >= 0 && (place < board.GetRingSize() || board.IsPlayerInSafeHouse(place, game.BoardSeat(seat)));
}

}  // namespace

// Forces the values into their allowed ranges: 1 seat becomes 2, and a win condition of 0 becomes
// 1. A friendly game needs exactly four seats, so with three it becomes an ordinary one.
Settings SettingsOf(int seats, int winCondition, models::LudoGameType type) {
  const int count = std::clamp(seats, 2, maxSeats);
  return {.seats = count,
          .winCondition = std::clamp(winCondition, 1, 2 * maxNuts),
          .isFriendly = type == models::LudoGameType::Friendly && count == 4};
}

models::OfflineRoomRoundData ToRecord(const Game& game, int firstSeat) {
  const Table& table = game.table;
  models::OfflineRoomRoundData round;
  round.hakemPlayerIndex = firstSeat;
  models::OfflineLudoData& ludo = round.ludoData.emplace();
  ludo.nextPlayerIndex = table.turn;
  ludo.diceData->value = table.dice;
  // An empty owner means that nobody has rolled yet, so FromRecord then ignores the number.
  ludo.diceData->playedAs = table.dice > 0 ? OwnerOf(table.turn) : "";
  for (int seat = 0; seat < game.settings.seats; ++seat) {
    for (int nut = 0; nut < game.NutCount(); ++nut) {
      models::OfflineLudoNutData& saved = ludo.nutData.emplace_back();
      saved.nutIndex = nut;
      saved.placeIndex = table.places[seat][nut];
      saved.playerIndex = seat;
    }
  }
  return round;
}

Game FromRecord(const models::OfflineRoomRoundData& round, const Settings& settings) {
  Game game(settings);
  if (!round.ludoData) return game;
  const models::OfflineLudoData& ludo = *round.ludoData;
  std::set<int> taken;
  for (const models::OfflineLudoNutData& nut : ludo.nutData) {
    if (nut.playerIndex < 0 || nut.playerIndex >= game.settings.seats) continue;
    if (nut.nutIndex < 0 || nut.nutIndex >= game.NutCount() || !CanStand(game, nut.playerIndex, nut.placeIndex)) {
      continue;
    }
    // The first piece saved on a square keeps it. A later one on the same square stays where the
    // new game put it, as do pieces with negative places.
    if (taken.insert(nut.placeIndex).second) game.table.places[nut.playerIndex][nut.nutIndex] = nut.placeIndex;
  }
  game.table.turn = std::clamp(ludo.nextPlayerIndex, 0, game.settings.seats - 1);
  const bool hasRolled = ludo.diceData && ludo.diceData->playedAs == OwnerOf(game.table.turn);
  // The roll counts only if it is from 1 to 6 and some piece can move with it. Otherwise the move
  // phase would wait for a choice that does not exist.
  if (hasRolled && ludo.diceData->value >= 1 && ludo.diceData->value <= 6 &&
      !game.GetAllPossibilities(ludo.diceData->value).empty()) {
    game.table.dice = ludo.diceData->value;
    game.table.phase = Phase::Move;
  }
  return game;
}

}  // namespace veloria
