/*
 * Follows an online Ludo game by comparing each board from the server with the last one known.
 * FollowBoard turns the difference into a roll, a move and a change of turn, and checks them
 * against the local rules; if they don't fit, TakeBoard replaces the local game with the server's
 * position. Steps reach the screen through the room's queue. The server numbers places from a
 * fixed corner and the local game from seat 0, so Turned converts between the two in both
 * directions.
 */
#include "online/ludo/OnlineLudo.h"

#include "base/Overloaded.h"
#include "online/room/Changes.h"

namespace veloria {

using namespace rules::ludo;

// --- The table ---

void OnlineLudo::Begin(const RoomMoment& now, bool isRejoin) {
  const RoomView room(now);
  me_ = now.localPlayerId;
  isVisitor_ = room.IsVisitor();
  LudoScreen::Start start{.isVisitor = isVisitor_};
  for (const RoomView::TableSeat& seat : room.TableSeats()) {
    seats_.push_back(seat.player->playerId);
    start.players.push_back(*seat.player);
  }
  const int count = static_cast<int>(seats_.size());
  if (count != 2 && count != 4 && count != 6) throw Error("Ludo has no table for so many players");
  game_ = Game({.seats = count,
                .winCondition = room.meta.roomCondition,
                .isFriendly = room.meta.ludoGameType == models::LudoGameType::Friendly,
                .online = true});
  const auto& ordered = room.meta.orderedRoomOnlinePlayers;
  const auto first = std::ranges::find(ordered, seats_.front(), &models::RoomOnlinePlayer::playerId);
  const int place = static_cast<int>(first - ordered.begin());
  // How many corners the local board is turned against the server's. PlacesOf turns places by
  // -corner_, and Play turns its target back by +corner_.
  corner_ = game_.BoardSeat(place);
  isSecondTeam_ = place % 2 == 1;
  screen_.isRejoin = isRejoin;
  room_.queue.Add(isRejoin ? "Rejoin" : "InitStartGame",
                  [this, start = std::move(start)](ActionPipe::Turn turn) { screen_.Begin(start, std::move(turn)); });
}

TableResult OnlineLudo::End(const RoomMoment& now) {
  const Board& board = now.records.Get<Board>();
  TableResult result{.isVisitor = isVisitor_};
  if (game_.settings.isFriendly) {
    result.hasWon = board.winnerTeamType == (isSecondTeam_ ? models::TeamType::TeamB : models::TeamType::TeamA);
    // The last moves may not have been followed, so the pieces are taken from the final board
    // before the finished ones are counted.
    game_.table.places = PlacesOf(board);
    result.points = {game_.WinNutCount(0, true), game_.WinNutCount(1, true)};
  } else {
    result.hasWon = board.winnerPlayerId == me_;
    // Without teams the points only tell victory from defeat: 1 to 0 or 0 to 1.
    result.points = {result.hasWon, !result.hasWon};
    const auto winner = std::ranges::find(seats_, board.winnerPlayerId);
    if (winner != seats_.end()) result.winner = static_cast<int>(winner - seats_.begin());
  }
  room_.queue.Add("EndGame", [this, result](ActionPipe::Turn turn) { screen_.End(result, std::move(turn)); });
  return result;
}

int OnlineLudo::SeatOf(const std::string& playerId) const {
  const auto found = std::ranges::find(seats_, playerId);
  if (found == seats_.end()) throw Error("Nobody at the table is " + playerId);
  return static_cast<int>(found - seats_.begin());
}

// --- The turned board ---

int OnlineLudo::Turned(int place, int corners) const {
  const rules::ludo::Board board = game_.GetBoard();
  const int ring = board.GetRingSize();
  // A piece that hasn't entered the board has a negative place, which is the same from every
  // corner.
  if (place < 0) return place;
  if (place < ring) return (place + ring + corners * rules::ludo::Board::positionsBetweenPlayers) % ring;
  // The houses are numbered after the ring, one block for each seat, and turn among themselves by
  // whole blocks.
  const int houses = rules::ludo::Board::safeHouses * board.seats;
  return ring + (place - ring + houses + corners * rules::ludo::Board::safeHouses) % houses;
}

// Translates the server's pieces into places by seat. A player's pieces are numbered in the order
// in which the board lists them, and their server ids are stored in ids_ along the way, because
// Play needs them to name a piece.
decltype(Table::places) OnlineLudo::PlacesOf(const Board& board) {
  // A new game supplies the starting places, which stay for the pieces that haven't entered.
  auto places = Game(game_.settings).table.places;
  std::array<int, maxSeats> count{};
  for (const models::ludo::PlayerNut& nut : board.playersNuts) {
    const auto owner = std::ranges::find(seats_, nut.ownerId);
    if (owner == seats_.end()) continue;
    const std::size_t seat = static_cast<std::size_t>(owner - seats_.begin());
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
  // This comes before the comparison and bypasses the queue, so the counters are passed on at once
  // with each board that has pieces.
  ShowIdleTurns(board);
  if (known_ == board) return;
  // A lost link leaves out what happened meanwhile.
  if (!known_ || !FollowBoard(board)) TakeBoard(board);
  known_ = board;
}

// Starts again from the server's position alone. The new game replaces game_ only after the board
// has been read, so an error on the way leaves the old one in place.
void OnlineLudo::TakeBoard(const Board& board) {
  const int turn = SeatOf(board.nextPlayerId);
  Game game(game_.settings, turn);
  game.table.places = PlacesOf(board);
  const models::ludo::Dice dice = board.dice.value_or(models::ludo::Dice());
  // A die counts as open only if the player whose turn it is rolled it and can move a piece with
  // it. Otherwise the new game keeps its initial phase and the screen is told whose turn it is.
  const bool canMove = !dice.isWaitingForRoll && dice.value >= 1 && dice.value <= 6 &&
                       dice.rolledBy == board.nextPlayerId && !game.GetAllPossibilities(dice.value).empty();
  if (canMove) {
    game.table.dice = dice.value;
    game.table.phase = Phase::Move;
  }
  game_ = game;
  Show("Board", {});
  if (!canMove) ChangeTurn(turn);
}

// Returns false as soon as the news doesn't fit the local rules. Some steps may have been applied
// and queued by then; TakeBoard then overrides them.
bool OnlineLudo::FollowBoard(const Board& board) {
  const changes::Ludo news = changes::Compare(*known_, board);
  if (news.rolled) {
    // The counter must have grown by exactly one. From 7 to 9, a roll was missed, and its effects
    // can't be replayed.
    const bool isNext = news.rolled->rollCounter == known_->dice->rollCounter + 1;
    if (!isNext || !Apply(SeatOf(news.rolled->rolledBy), Roll{news.rolled->value})) return false;
  }
  if (!news.moved.empty()) {
    const auto places = PlacesOf(board);
    const int seat = game_.table.turn;
    const auto& before = game_.table.places[static_cast<std::size_t>(seat)];
    // The first piece of the moving player whose place differs is taken as the one that moved.
    const auto moved = std::ranges::mismatch(before, places[static_cast<std::size_t>(seat)]).in1;
    if (moved == before.end() || !Apply(seat, MoveNut{static_cast<int>(moved - before.begin())})) return false;
    // The rules work out the consequences of the move by themselves, so all pieces of all seats
    // must now stand as on the server's board.
    if (game_.table.places != places) return false;
  }
  if (!news.isTurnPassed) return true;
  const int turn = SeatOf(board.nextPlayerId);
  // The local rules must have passed the turn to the same player, with no move left open.
  if (game_.table.turn != turn || game_.table.phase == Phase::Move) return false;
  ChangeTurn(turn);
  return true;
}

bool OnlineLudo::Apply(int seat, const Move& move) {
  if (!game_.IsLegal(seat, move)) return false;
  const char* const kind = std::holds_alternative<Roll>(move) ? "Dice" : "Nuts";
  Show(kind, game_.Apply(seat, move));
  return true;
}

void OnlineLudo::Show(const char* kind, Events events) {
  // The copy of game_ already includes the events, and later moves can't change what this step
  // shows.
  room_.queue.Add(kind, [this, game = game_, events = std::move(events)](ActionPipe::Turn turn) {
    screen_.Show(game, events, std::move(turn));
  });
}

void OnlineLudo::ChangeTurn(int seat) {
  room_.queue.Add("ChangeTurn", [this, seat](ActionPipe::Turn turn) { screen_.ChangeTurn(seat, std::move(turn)); });
}

void OnlineLudo::ShowIdleTurns(const Board& board) {
  std::vector<int> turns;
  for (const std::string& player : seats_) {
    const auto left = board.notPlayCounterRemaining.find(player);
    // A player without an entry is shown with 0 turns remaining.
    turns.push_back(left == board.notPlayCounterRemaining.end() ? 0 : left->second);
  }
  screen_.SetNotPlayCounterRemaining(turns);
}

// --- The player's own moves ---

std::vector<Move> OnlineLudo::LegalMoves() const {
  if (isVisitor_ || isWaiting_ || !known_ || !room_.queue.IsEmpty()) return {};
  // The rules pass the turn with the move, the server a little later.
  if (game_.table.phase == Phase::Roll && !(known_->dice && known_->dice->isWaitingForRoll)) return {};
  return game_.LegalMoves(0);
}

bool OnlineLudo::Play(const Move& move) {
  const std::vector<Move> moves = LegalMoves();
  if (std::ranges::find(moves, move) == moves.end()) return false;
  RoomCalls& calls = room_.calls;
  const auto send = Overloaded{
      [&](const Roll&) { return calls.Call("OnRollDice", {me_}); },
      [&](const MoveNut& choice) {
        const int id = ids_[0][static_cast<std::size_t>(choice.nut)];
        const int place = game_.table.places[0][static_cast<std::size_t>(choice.nut)];
        // A piece that is still outside is entered by its own call, without a target.
        if (place < 0) {
          const models::ludo::PlayerNut nut{.id = id, .ownerId = me_, .nutPlacePosition = place};
          return calls.Call("OnEnterNut", {models::ToString(nut)});
        }
        models::ludo::MoveNut wish;
        wish.movedAs = me_;
        wish.nutId = id;
        // The path to the target is computed on the local board; its last place is turned back to
        // the server's numbering.
        wish.targetPosition = Turned(game_.GetCurrentNutPossibility(0, choice.nut, game_.table.dice).back(), corner_);
        return calls.Call("OnMoveNut", {models::ToString(wish)});
      }};
  return isWaiting_ = std::visit(send, move);
}

}  // namespace veloria
