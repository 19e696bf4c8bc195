#pragma once

#include "games/online/room/RoomView.h"
#include "games/online/room/TableQueue.h"
#include "games/rules/TrickTable.h"

namespace veloria {

// How the game at a table ended for the local player. A spectator sees the result as the first player does.
struct TableResult {
  std::array<int, 2> points{};  // the final points of the local player's team, then those of the opponents
  std::optional<int> winner;    // the seat number of the player who has won, in games without teams
  // In games without teams: how many pieces each seat has brought home, or how many cards it has left.
  std::vector<int> counts;
  bool hasWon = false;
  bool isDraw = false;
  bool isVisitor = false;

  bool operator==(const TableResult&) const = default;
};

// One game at an online table. It compares each new state of the room with what was shown so far, and queues the
// changes for the screen.
class OnlineTable {
 public:
  virtual ~OnlineTable() = default;

  // Called when the game begins, or when the player joins a game that is already running.
  virtual void Begin(const RoomMoment& now, bool isRejoin) = 0;
  // Called before each `Follow`. Friends who come in the first round take the seats of computer players.
  virtual void SeatNewcomers(const RoomView& room) = 0;
  // Shows what has changed in the room since the last call. Many moves may have been made at once: after a lost
  // connection only the latest state of the room arrives.
  virtual void Follow(const RoomMoment& now) = 0;
  // Returns the game's result. Called once, when the game is over: after the last `Follow`, or right after `Begin` for
  // a player who returns when the game has already ended.
  virtual TableResult End(const RoomMoment& now) = 0;
  // Whether players at this table whose connection is slow must wait for a better one before they can make a move.
  virtual bool LocksHands() const { return true; }
};

// The screen of an online game; offline games use the same view. The functions get a turn object, which an animation
// keeps until it has finished, so that the next animation waits for it. Seats are counted from the local player on, who
// has seat 0.
template <typename Game, typename Events>
class TableScreen {
 public:
  using Turn = ActionPipe::Turn;
  virtual ~TableScreen() = default;

  struct Start {
    std::vector<models::RoomOnlinePlayer> players;  // the players at the table, in the order of their seats
    // The open cards that decide who is the first hakem. Empty if the game was already running.
    std::vector<rules::Play> draws;
    bool isVisitor = false;  // whether the player is a spectator, who sees all hands face down
    bool isGoingOn = false;  // whether the player comes back to a running game
  };
  // Prepares the screen for a game with these players.
  virtual void Begin(const Start& start, Turn turn) = 0;
  // Shows people who have taken computer players' seats. `players` are all at the table, in the order of their seats.
  virtual void ShowNewcomers(const std::vector<models::RoomOnlinePlayer>& players) {}
  // Shows what has happened in the game. `game` is the game's state after these events.
  virtual void Show(const Game& game, const Events& events, Turn turn) = 0;
  virtual void End(const TableResult& result, Turn turn) = 0;
  // Stops all running animations, because the player leaves the room.
  virtual void Clear() = 0;
};

}  // namespace veloria
