#pragma once

#include "games/online/room/OnlineRoomManager.h"
#include "games/online/room/OnlineSeats.h"

namespace veloria {

// The base class of the games at online tables. It holds the players, the game's state from the server's records, and
// the screen that shows what has changed, and it sends the player's moves. The local player has seat 0.
template <typename Game, typename GameEvents, typename Screen = TableScreen<Game, GameEvents>>
class FollowedGame : public OnlineTable {
 public:
  using Events = GameEvents;
  using Moves = decltype(std::declval<const Game&>().LegalMoves(0));
  using Move = typename Moves::value_type;

  FollowedGame(OnlineRoomManager& room, Screen& screen) : room_(room), screen_(screen) {}
  ~FollowedGame() override { screen_.Clear(); }

  void SeatNewcomers(const RoomView& room) override {
    OnlineSeats seats(room);
    if (seats.ids == seats_.ids) return;
    seats_ = std::move(seats);
    room_.queue.Add("Newcomer", [this, players = seats_.players](ActionPipe::Turn) { screen_.ShowNewcomers(players); });
  }

  // The legal moves of the local player. Empty while the screen is still showing earlier moves, and while the server
  // hasn't answered the player's last move.
  Moves LegalMoves() const { return MayMove() ? game_.LegalMoves(0) : Moves(); }
  // Sends the player's move to the server, if it is legal. The table shows the move when the server confirms it.
  bool Play(const Move& move) { return MayMove() && game_.IsLegal(0, move) && (isWaiting_ = Send(move)); }
  // The state of the game in the latest server records; the screen may still be showing earlier moves.
  const Game& GetGame() const { return game_; }

 protected:
  // Whether the players can make moves now: the game has begun, for example, and its cards are dealt.
  virtual bool IsOn() const = 0;
  virtual bool Send(const Move& move) = 0;

  // --- What the table has yet to show ---
  void Open(bool isGoingOn, std::vector<rules::Play> draws = {}) {
    const typename Screen::Start start{seats_.players, std::move(draws), seats_.isVisitor, isGoingOn};
    room_.queue.Add("InitStartGame", [this, start](ActionPipe::Turn turn) { screen_.Begin(start, std::move(turn)); });
  }
  // Queues events of the game for the screen, together with the game's state after them.
  void Show(const char* kind, Events events) {
    room_.queue.Add(kind, [this, game = game_, events = std::move(events)](ActionPipe::Turn turn) {
      screen_.Show(game, events, std::move(turn));
    });
  }
  // Ends a game that is won by the side with more points, and returns its result.
  TableResult Close(std::array<int, 2> points) {
    return Close({.points = points, .hasWon = points[0] > points[1], .isDraw = points[0] == points[1]});
  }
  TableResult Close(TableResult result) {
    result.isVisitor = seats_.isVisitor;
    room_.queue.Add("EndGame", [this, result](ActionPipe::Turn turn) { screen_.End(result, std::move(turn)); });
    return result;
  }

  OnlineRoomManager& room_;
  Screen& screen_;
  OnlineSeats seats_;
  Game game_;
  bool isWaiting_ = false;  // whether the server hasn't answered the player's last move yet

 private:
  bool MayMove() const { return !seats_.isVisitor && !isWaiting_ && room_.queue.IsEmpty() && IsOn(); }
};

}  // namespace veloria
