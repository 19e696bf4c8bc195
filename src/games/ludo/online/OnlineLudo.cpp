/*
 * Keeps a local copy of an online Ludo game in step with the boards that the server sends. Begin
 * fixes the seats, the rules and the local corner, on which all later conversions depend. Follow
 * compares each new board with known_ and replays the difference through the rules in game_, or
 * takes over the whole board when that fails. Send goes the other way and translates the player's
 * choice into the server's piece ids and positions.
 */
#include "games/ludo/online/OnlineLudo.h"

#include "base/Overloaded.h"
#include "games/online/room/Changes.h"

namespace veloria {

using namespace rules::ludo;

// --- The table ---

void OnlineLudo::Begin(const RoomMoment& now, bool isRejoin) {
  const RoomView room(now);
  seats_ = OnlineSeats(room);
  const int count = static_cast<int>(seats_.ids.size());
  if (count != 2 && count != 4 && count != 6) throw Error("Ludo has no table for so many players");
  game_ = Game({.seats = count,
                .winCondition = room.meta.roomCondition,
                .isFriendly = room.meta.ludoGameType == models::LudoGameType::Friendly,
                .online = true});
  corner_ = game_.BoardSeat(seats_.place);
  Open(isRejoin);
}

// The final board is copied first, so that the counts don't depend on whether the last moves were
// replayed. In a friendly game the points are the two sides' counts; otherwise they are 1 and 0,
// by whether the local player has won. A winner without a seat leaves the result's winner at its
// default.
TableResult OnlineLudo::End(const RoomMoment& now) {
  const Board& board = now.records.Get<Board>();
  game_.table.places = PlacesOf(board);
  if (game_.settings.isFriendly) {
    const models::TeamType ours = seats_.isSwapped ? models::TeamType::TeamB : models::TeamType::TeamA;
    return Close(
        {.points = {game_.WinNutCount(0, true), game_.WinNutCount(1, true)}, .hasWon = board.winnerTeamType == ours});
  }
  const bool hasWon = board.winnerPlayerId == seats_.me;
  TableResult result{.points = {hasWon, !hasWon}, .counts = game_.WinNutCounts(), .hasWon = hasWon};
  const auto winner = std::ranges::find(seats_.ids, board.winnerPlayerId);
  if (winner != seats_.ids.end()) result.winner = static_cast<int>(winner - seats_.ids.begin());
  return Close(result);
}

// --- The turned board ---

int OnlineLudo::Turned(int place, int corners) const {
  const rules::ludo::Board board = game_.GetBoard();
  const int ring = board.GetRingSize();
  if (place < 0) return place;
  // The ring is added before the remainder so that a turn backwards doesn't go below zero: on a
  // ring of 40, place 5 turned by -1 corner is (5 + 40 - 10) % 40 = 35. The houses turn in the
  // same way among themselves, four places for each corner, so 44 becomes 40.
  if (place < ring) return (place + ring + corners * rules::ludo::Board::positionsBetweenPlayers) % ring;
  const int houses = rules::ludo::Board::safeHouses * board.seats;
  return ring + (place - ring + houses + corners * rules::ludo::Board::safeHouses) % houses;
}

// Starts from the places of a new game, which remain for pieces that the server doesn't list or
// reports with a negative position. A piece's index is its order among its owner's pieces in the
// server's list. This also refreshes ids_, which Send needs to name a piece to the server.
decltype(Table::places) OnlineLudo::PlacesOf(const Board& board) {
  auto places = Game(game_.settings).table.places;
  std::array<int, maxSeats> count{};
  for (const models::ludo::PlayerNut& nut : board.playersNuts) {
    const auto owner = std::ranges::find(seats_.ids, nut.ownerId);
    if (owner == seats_.ids.end()) continue;
    const std::size_t seat = static_cast<std::size_t>(owner - seats_.ids.begin());
    const int index = count[seat]++;
    if (index >= game_.NutCount()) continue;
    if (nut.nutPlacePosition >= game_.GetBoard().GetNutPlacesCount()) throw Error("a piece stands beside the board");
    ids_[seat][static_cast<std::size_t>(index)] = nut.id;
    if (nut.nutPlacePosition >= 0) {
      places[seat][static_cast<std::size_t>(index)] = Turned(nut.nutPlacePosition, -corner_);
    }
  }
  return places;
}

// --- What the records tell ---

void OnlineLudo::Follow(const RoomMoment& now) {
  const Board& board = now.records.Get<Board>();
  isWaiting_ = false;
  if (board.playersNuts.empty()) return;
  ShowIdleTurns(board);
  // The same board again while syncing means that the server has seen no new move. If the local
  // player is still to act, they get their chance again.
  if (known_ == board) {
    if (room_.queue.IsSyncing() && game_.table.turn == 0 && IsOn()) {
      room_.queue.Add("OfferAgain", [this](ActionPipe::Turn turn) { screen_.OfferAgain(std::move(turn)); });
    }
    return;
  }
  // Normally the new board follows from the old one by a single move. If not, because moves were missed while the
  // connection was lost, the whole board is copied from the server.
  if (!known_ || !FollowBoard(board)) TakeBoard(board);
  // Stored only now, because FollowBoard needs the previous board for its comparison.
  known_ = board;
}

void OnlineLudo::TakeBoard(const Board& board) {
  const int turn = seats_.SeatOf(board.nextPlayerId);
  Game game(game_.settings, turn);
  game.table.places = PlacesOf(board);
  const models::ludo::Dice dice = board.dice.value_or(models::ludo::Dice());
  // A roll counts only if the player whose turn it is made it; the die may still show the number
  // of the player before.
  const bool hasRolled =
      !dice.isWaitingForRoll && dice.value >= 1 && dice.value <= 6 && dice.rolledBy == board.nextPlayerId;
  if (hasRolled) {
    game.table.dice = dice.value;
    // Without a possible move the phase stays as the new game set it, since waiting for a choice
    // would never end.
    if (!game.GetAllPossibilities(dice.value).empty()) game.table.phase = Phase::Move;
  }
  game_ = game;
  Show("Board", {});
  if (!hasRolled) ChangeTurn(turn);
}

// Replays in the order roll, move, change of turn, because a move is legal only after its roll. On
// false, part of the news may already be in the copy; Follow then overwrites it with TakeBoard.
bool OnlineLudo::FollowBoard(const Board& board) {
  const changes::Ludo news = changes::Compare(*known_, board);
  if (news.rolled) {
    // A counter that went from 7 to 9 means that a roll was missed, so the copy can't follow step
    // by step.
    const bool isNext = news.rolled->rollCounter == known_->dice->rollCounter + 1;
    if (!isNext || !Try(seats_.SeatOf(news.rolled->rolledBy), Roll{news.rolled->value})) return false;
  }
  if (!news.moved.empty()) {
    const auto places = PlacesOf(board);
    const int seat = game_.table.turn;
    const auto& before = game_.table.places[static_cast<std::size_t>(seat)];
    // The first piece of the seat on turn whose place differs is taken as the one that moved.
    // Comparing all places after the move then also covers pieces of other seats that it sent
    // home, and a second move that was missed.
    const auto moved = std::ranges::mismatch(before, places[static_cast<std::size_t>(seat)]).in1;
    if (moved == before.end() || !Try(seat, MoveNut{static_cast<int>(moved - before.begin())})) return false;
    if (game_.table.places != places) return false;
  }
  if (!news.isTurnPassed) return true;
  const int turn = seats_.SeatOf(board.nextPlayerId);
  // By now the rules should have passed the turn in the copy as well. Another seat, or a move
  // still owed, shows that the two games have parted.
  if (game_.table.turn != turn || game_.table.phase == Phase::Move) return false;
  ChangeTurn(turn);
  return true;
}

bool OnlineLudo::Try(int seat, const Move& move) {
  if (!game_.IsLegal(seat, move)) return false;
  const char* const kind = std::holds_alternative<Roll>(move) ? "Dice" : "Nuts";
  Show(kind, game_.Apply(seat, move));
  return true;
}

void OnlineLudo::ChangeTurn(int seat) {
  // The seat is captured by value, as the queued action can run after this call has returned.
  room_.queue.Add("ChangeTurn", [this, seat](ActionPipe::Turn turn) { screen_.ChangeTurn(seat, std::move(turn)); });
}

// Goes to the screen directly and not through the queue. A player without an entry is shown with 0
// turns left.
void OnlineLudo::ShowIdleTurns(const Board& board) {
  std::vector<int> turns;
  for (const std::string& player : seats_.ids) {
    const auto left = board.notPlayCounterRemaining.find(player);
    turns.push_back(left == board.notPlayCounterRemaining.end() ? 0 : left->second);
  }
  screen_.SetNotPlayCounterRemaining(turns);
}

// --- The player's own moves ---

bool OnlineLudo::IsOn() const {
  // The player may roll the die only when the server waits for it. After a move, the server gives the turn to the next
  // player a little later than this device does.
  return known_ && (game_.table.phase != Phase::Roll || (known_->dice && known_->dice->isWaitingForRoll));
}

// The local player is seat 0 in the copy, hence the index 0. A piece in its yard has a negative
// place and is sent as an entry without a target. For other pieces the move must be possible with
// the current roll, because the result of GetCurrentNutPossibility is used unchecked. Its target
// is turned back to the server's numbering: with corner 1, local place 8 is sent as 18.
bool OnlineLudo::Send(const Move& move) {
  RoomCalls& calls = room_.calls;
  const auto send = Overloaded{
      [&](const Roll&) { return calls.Call("OnRollDice", {seats_.me}); },
      [&](const MoveNut& choice) {
        const int id = ids_[0][static_cast<std::size_t>(choice.nut)];
        const int place = game_.table.places[0][static_cast<std::size_t>(choice.nut)];
        if (place < 0) {
          const models::ludo::PlayerNut nut{.id = id, .ownerId = seats_.me, .nutPlacePosition = place};
          return calls.Call("OnEnterNut", {models::ToString(nut)});
        }
        models::ludo::MoveNut wish;
        wish.movedAs = seats_.me;
        wish.nutId = id;
        wish.targetPosition = Turned(*game_.GetCurrentNutPossibility(0, choice.nut, game_.table.dice), corner_);
        return calls.Call("OnMoveNut", {models::ToString(wish)});
      }};
  return std::visit(send, move);
}

}  // namespace veloria
