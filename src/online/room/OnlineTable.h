#pragma once

#include "online/room/RoomMoment.h"
#include "online/room/TableQueue.h"
#include "rules/TrickTable.h"

namespace veloria {

// How the game at a table ended for the local player. A spectator sees the result as the first player does.
struct TableResult {
  std::array<int, 2> points{};  // those of the player's team, those of the others
  std::optional<int> winner;    // the seat of the winner, in games without teams
  bool hasWon = false;
  bool isDraw = false;
  bool isVisitor = false;

  bool operator==(const TableResult&) const = default;
};

// One game at an online table. It compares each moment of the room with what it has told so far, and puts what is new
// into the table's queue.
class OnlineTable {
 public:
  virtual ~OnlineTable() = default;

  // Called when the game begins, or when the player comes to a game that has been going on.
  virtual void Begin(const RoomMoment& now, bool isRejoin) = 0;
  // Called when the room's records may have changed, perhaps a lot: a player whose link was lost gets only the latest
  // records.
  virtual void Follow(const RoomMoment& now) = 0;
  // Gives the result when the game is over. Called once: after the last Follow, or right after Begin for a player who
  // comes back too late.
  virtual TableResult End(const RoomMoment& now) = 0;
  // Whether players with a slow link have to wait until it is better before they can move.
  virtual bool LocksHands() const { return true; }
};

// The screen of an online game: the same view that shows it offline. Whatever takes time holds its turn for as long: a
// routine gets the turn as an argument. Seats are counted from the local player on, who has seat 0.
template <typename Game, typename Events>
class TableScreen {
 public:
  using Turn = ActionPipe::Turn;
  virtual ~TableScreen() = default;

  struct Start {
    std::vector<models::RoomOnlinePlayer> players;  // the players, by seat
    std::vector<rules::Play> draws;                 // the cards that find the first hakem; none when the game goes on
    bool isVisitor = false;                         // whether the player only watches, so that all cards are covered
    bool isGoingOn = false;                         // whether the player comes back to a running game
  };
  // Sets the table for a game.
  virtual void Begin(const Start& start, Turn turn) = 0;
  // Shows what has happened in the game. `game` is its state right after that, and tells all else: the score, the hakem
  // and whose turn it is.
  virtual void Show(const Game& game, const Events& events, Turn turn) = 0;
  virtual void End(const TableResult& result, Turn turn) = 0;
  // Stops whatever is being shown, since the room is left.
  virtual void Clear() = 0;
};

}  // namespace veloria
