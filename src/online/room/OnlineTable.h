#pragma once

#include "online/room/RoomMoment.h"
#include "online/room/TableQueue.h"
#include "rules/TrickTable.h"

namespace veloria {

// How the game at a table ended for the local player. A spectator looks with the eyes of the first seat.
struct TableResult {
  std::array<int, 2> points{};  // his team's, the others'
  std::optional<int> winner;    // his seat, in games without teams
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

  // The game begins, or the player comes to one that has been going on.
  virtual void Begin(const RoomMoment& now, bool isRejoin) = 0;
  // Something may have changed, perhaps a lot: a lost link leaves out what happened meanwhile.
  virtual void Follow(const RoomMoment& now) = 0;
  // The game is over. Called once: after the last Follow, or right after Begin for a player who comes back too late.
  virtual TableResult End(const RoomMoment& now) = 0;
  // Whether nobody may move over a slow link.
  virtual bool LocksHands() const { return true; }
};

// Where a game is seen: the same view that shows it offline. Whatever takes time holds its turn as long: a routine gets
// it as an argument. Seats count from the local player on; he is 0.
template <typename Game, typename Events>
class TableScreen {
 public:
  using Turn = ActionPipe::Turn;
  virtual ~TableScreen() = default;

  struct Start {
    std::vector<models::RoomOnlinePlayer> players;  // by seat
    std::vector<rules::Play> draws;                 // that find the first hakem; none when the game goes on
    bool isVisitor = false;                         // all cards are covered
    bool isGoingOn = false;                         // the player comes back to it
  };
  // Sets the table.
  virtual void Begin(const Start& start, Turn turn) = 0;
  // Shows what happened. `game` is as it was right after that, and tells all else: score, hakem, whose turn it is.
  virtual void Show(const Game& game, const Events& events, Turn turn) = 0;
  virtual void End(const TableResult& result, Turn turn) = 0;
  // The room is left: whatever is being shown stops.
  virtual void Clear() = 0;
};

}  // namespace veloria
