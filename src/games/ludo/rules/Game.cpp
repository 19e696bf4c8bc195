/*
 * Keeps the state of one game and carries out its rules. Apply checks a move with IsLegal, then
 * hands it to the matching Do, which changes the table and lists what happened as events. A roll
 * leads to Phase::Move only if a piece can use it; otherwise the turn ends at once.
 * GetCurrentNutPossibility works out where a piece would arrive, CanLand decides whether it may
 * stand there, and CanMove joins the two for the current player. EndTurn prepares the next roll
 * after either kind of move.
 */
#include "games/ludo/rules/Game.h"

#include <algorithm>
#include <span>

#include "base/Error.h"
#include "games/rules/Seats.h"

namespace veloria::rules::ludo {

Game::Game(Settings settings, int firstSeat) : settings(settings) {
  if (settings.seats < 2 || settings.seats > maxSeats) throw Error("Ludo: two to six can play");
  if (settings.isFriendly && settings.seats != 4) throw Error("Ludo: teams need four players");
  // Without teams a number above four is accepted, because NutCount limits it to the four pieces
  // that a player has. A team can bring home up to eight.
  if (settings.winCondition < 1 || (settings.isFriendly && settings.winCondition > 2 * maxNuts)) {
    throw Error("Ludo: nobody could bring home " + std::to_string(settings.winCondition) + " pieces");
  }
  table.turn = firstSeat;
  for (auto& nuts : table.places) {
    for (int nut = 0; nut < maxNuts; ++nut) nuts[nut] = YardPlace(nut);
  }
}

int Game::NutCount() const { return std::min(settings.winCondition, maxNuts); }

int Game::SideOf(int seat) const { return settings.isFriendly ? TeamOf(seat) : seat; }

// Yard numbers repeat from seat to seat, so this is of use only for places on the board.
std::optional<Game::Nut> Game::FindNut(int place) const {
  for (int seat = 0; seat < settings.seats; ++seat) {
    for (int nut = 0; nut < NutCount(); ++nut) {
      if (table.places[seat][nut] == place) return Nut{seat, nut};
    }
  }
  return std::nullopt;
}

// Whether a piece can land on this place. It can't if a piece of its own side stands there, or another player's piece
// that stands on its own entry.
bool Game::CanLand(int seat, int place) const {
  const std::optional<Nut> there = FindNut(place);
  return !there ||
         (SideOf(there->seat) != SideOf(seat) && place != GetBoard().GetPlayerEnterPosition(BoardSeat(there->seat)));
}

std::optional<int> Game::GetCurrentNutPossibility(int seat, int nut, int moveAmount) const {
  const Board board = GetBoard();
  const int boardSeat = BoardSeat(seat), place = table.places[seat][nut];
  // Out of the yard, a six leads just to the entry; its steps are not walked as well.
  if (place < 0) return moveAmount == 6 ? std::optional(board.GetPlayerEnterPosition(boardSeat)) : std::nullopt;
  const int steps = board.CountSteps(boardSeat, place) + moveAmount;
  // The last step must be hit exactly or stay ahead: a piece two steps short of it can't use a 3.
  return steps <= board.GetLastStep() ? std::optional(board.GetPosition(boardSeat, steps)) : std::nullopt;
}

std::vector<int> Game::WalkOf(const NutMoved& move) const {
  if (move.from < 0) return {move.to};
  const Board board = GetBoard();
  const int boardSeat = BoardSeat(move.seat), last = board.CountSteps(boardSeat, move.to);
  std::vector<int> walk;
  // Starts one step after the old place: a move from step 10 to step 13 lists the places of steps
  // 11, 12 and 13.
  for (int steps = board.CountSteps(boardSeat, move.from) + 1; steps <= last; ++steps) {
    walk.push_back(board.GetPosition(boardSeat, steps));
  }
  return walk;
}

bool Game::CanMove(int nut, int moveAmount) const {
  const std::optional<int> target = GetCurrentNutPossibility(table.turn, nut, moveAmount);
  return target && CanLand(table.turn, *target);
}

std::vector<int> Game::GetAllPossibilities(int moveAmount) const {
  std::vector<int> nuts;
  for (int nut = 0; nut < NutCount(); ++nut) {
    if (CanMove(nut, moveAmount)) nuts.push_back(nut);
  }
  return nuts;
}

int Game::WinNutCount(int seat, bool teamWinNutCount) const {
  const auto nuts = std::span(table.places[seat]).first(NutCount());
  const auto isHome = [&](int place) { return GetBoard().IsPlayerInSafeHouse(place, BoardSeat(seat)); };
  const int count = static_cast<int>(std::ranges::count_if(nuts, isHome));
  // The partner of seat 3 is (3 + 2) % 4 = 1. This fits only four seats, which the constructor
  // demands of a friendly game. The inner call leaves the partner out, so the recursion ends
  // there.
  return teamWinNutCount ? count + WinNutCount((seat + 2) % 4) : count;
}

std::vector<int> Game::WinNutCounts() const {
  std::vector<int> counts;
  for (int seat = 0; seat < settings.seats; ++seat) counts.push_back(WinNutCount(seat));
  return counts;
}

// Looks at all four entries, even when fewer pieces are in play. With a win condition of 2, pieces
// 2 and 3 stay in the yard, since IsLegal refuses to move them, so they don't alter the answer.
bool Game::CheckPlayerNut(int seat) const {
  return std::ranges::all_of(table.places[seat], [](int place) { return place < 0; });
}

// Once a roll has led to Phase::Move, the list has at least one entry. AiMove takes the first
// without checking.
std::vector<Move> Game::LegalMoves(int seat) const {
  if (seat != table.turn || table.phase == Phase::Over) return {};
  if (table.phase == Phase::Roll) return {Roll{1}, Roll{2}, Roll{3}, Roll{4}, Roll{5}, Roll{6}};
  std::vector<Move> moves;
  moves.reserve(maxNuts);
  for (int nut = 0; nut < NutCount(); ++nut) {
    if (CanMove(nut, table.dice)) moves.push_back(MoveNut{nut});
  }
  return moves;
}

bool Game::IsLegal(int seat, const Move& move) const {
  if (seat != table.turn) return false;
  if (const Roll* roll = std::get_if<Roll>(&move)) {
    return table.phase == Phase::Roll && roll->value >= 1 && roll->value <= 6;
  }
  const int nut = std::get<MoveNut>(move).nut;
  // The range is checked before CanMove, which uses the number as an index.
  return table.phase == Phase::Move && nut >= 0 && nut < NutCount() && CanMove(nut, table.dice);
}

Events Game::Apply(int seat, const Move& move) {
  if (!IsLegal(seat, move)) throw Error("Ludo: seat " + std::to_string(seat) + " may not do this now");
  Events events;
  // The longest list is that of a winning move that strikes a piece: NutMoved, NutKicked,
  // GameOver.
  events.reserve(3);
  std::visit([&](const auto& known) { Do(seat, known, events); }, move);
  return events;
}

void Game::Do(int seat, const Roll& move, Events& events) {
  events.push_back(Rolled{seat, move.value});
  table.dice = move.value;
  for (int nut = 0; nut < NutCount(); ++nut) {
    if (CanMove(nut, move.value)) {
      table.phase = Phase::Move;
      return;
    }
  }
  events.push_back(NoMoves{seat});
  // The die still holds its number here, so a six that no piece can use also lets the player roll
  // again.
  EndTurn();
}

void Game::Do(int seat, const MoveNut& move, Events& events) {
  const int target = *GetCurrentNutPossibility(seat, move.nut, table.dice);
  // Must be looked up before the piece moves, or the search could find the moving piece itself.
  // CanLand has already ruled out pieces that may not be struck.
  const std::optional<Nut> kicked = FindNut(target);
  int& place = table.places[seat][move.nut];
  // `place` refers to the table, so the event has to take the old place before the next line
  // overwrites it.
  events.push_back(NutMoved{seat, move.nut, place, target});
  place = target;
  if (kicked) {
    table.places[kicked->seat][kicked->nut] = YardPlace(kicked->nut);
    events.push_back(NutKicked{kicked->seat, kicked->nut, target});
  }
  // Comes before the check for a win, because it sets Phase::Roll and would otherwise undo
  // Phase::Over.
  EndTurn();
  // A team with a win condition of 6 needs six pieces from both partners together, though each has
  // four.
  if (WinNutCount(seat, settings.isFriendly) < (settings.isFriendly ? settings.winCondition : NutCount())) return;
  table.phase = Phase::Over;
  events.push_back(GameOver{SideOf(seat)});
}

// After a six the same player rolls again.
void Game::EndTurn() {
  // Reads the die before it is cleared. With four seats, seat 3 passes the turn to (3 + 1) % 4 =
  // 0.
  if (table.dice != 6) table.turn = (table.turn + 1) % settings.seats;
  table.dice = 0;
  table.phase = Phase::Roll;
}

std::string ToString(const Game& game) {
  std::string text = "turn " + std::to_string(game.table.turn) + ", dice " + std::to_string(game.table.dice);
  for (int seat = 0; seat < game.settings.seats; ++seat) {
    text += "\nseat " + std::to_string(seat) + ":";
    for (int nut = 0; nut < game.NutCount(); ++nut) text += " " + std::to_string(game.table.places[seat][nut]);
  }
  return text + "\n";
}

}  // namespace veloria::rules::ludo
