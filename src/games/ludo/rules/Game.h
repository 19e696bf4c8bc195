#pragma once

#include <array>
#include <optional>
#include <string>
#include <variant>

#include "games/ludo/rules/Board.h"

namespace veloria::rules::ludo {

// Ludo, for two to six players. Each player has up to four pieces (nuts) in their yard and brings them round the ring
// into their safe house. In turn, each player rolls the die and moves one piece by the number rolled, if any piece can
// move. A six lets a piece out of the yard onto the entry, and the player rolls again. Pieces may pass each other, but
// a place holds only one. A player can't land on their own piece. A piece of another player is sent back to its yard,
// unless it stands on its own entry. The first player to have all pieces in the safe house wins. In a friendly game the
// players who sit opposite each other are a team: they spare each other's pieces, and win by the number of pieces that
// both have brought home.

inline constexpr int maxSeats = 6, maxNuts = 4;

struct Settings {
  int seats = 4;  // the number of players; if there are more than four, they use the board for six
  // How many pieces a player must bring home to win; each player has that many pieces, but never more than four.
  int winCondition = 4;
  bool isFriendly = false;  // whether the four players form two teams of two
  // Whether this is an online game. If only two play, they sit opposite each other online, but next to each other
  // offline.
  bool online = false;
  bool operator==(const Settings&) const = default;
};

// The moves of the game: a player rolls the die, or moves a piece (nut).
struct Roll {
  int value;
  bool operator==(const Roll&) const = default;
};
struct MoveNut {
  int nut;
  bool operator==(const MoveNut&) const = default;
};
using Move = std::variant<Roll, MoveNut>;

// The events of the game. They tell what a move has caused, in the order in which a table shows it.
struct Rolled {
  int seat;
  int value;
};
struct NoMoves {
  int seat;
};
struct NutMoved {
  int seat;
  int nut;
  int from;
  int to;
};
struct NutKicked {
  int seat;
  int nut;
  int from;
};
struct GameOver {
  int side;  // the seat of the winner; in a friendly game the winning team
};
using Event = std::variant<Rolled, NoMoves, NutMoved, NutKicked, GameOver>;
using Events = std::vector<Event>;

enum class Phase { Roll, Move, Over };

// The number of the place in the yard where a piece stands before it enters the board. Such numbers are negative.
constexpr int YardPlace(int nut) { return -(nut + 1); }

struct Table {
  Phase phase = Phase::Roll;
  int turn = 0;
  // The rolled number, as long as the player has yet to move a piece by it; otherwise 0.
  int dice = 0;
  std::array<std::array<int, maxNuts>, maxSeats> places;  // the places of all pieces, by seat and piece

  bool operator==(const Table&) const = default;
};

// The complete state of a game of Ludo. It can be copied and compared, and a copy can be played on. All players can see
// all of it. Only `Apply` changes it.
struct Game {
  Settings settings;
  Table table;

  explicit Game(Settings settings = {}, int firstSeat = 0);

  // What a seat may do now. The list is empty while other players are to move.
  std::vector<Move> LegalMoves(int seat) const;
  bool IsLegal(int seat, const Move& move) const;
  // Makes a move. An illegal move throws an Error and changes nothing.
  Events Apply(int seat, const Move& move);

  // Finds those pieces of the current player that may move by this number of steps.
  std::vector<int> GetAllPossibilities(int moveAmount) const;
  // The place that a piece would reach with this number of steps. There is none if the way is too short for so many
  // steps, or if the piece can't leave the yard. Whether another piece already stands there isn't checked here.
  std::optional<int> GetCurrentNutPossibility(int seat, int nut, int moveAmount) const;
  // Every place to which a moved piece hops on its way, up to the one on which it now stands.
  std::vector<int> WalkOf(const NutMoved& move) const;
  // How many pieces of the player on this seat are in the safe house. With `teamWinNutCount` the partner's pieces are
  // counted, too.
  int WinNutCount(int seat, bool teamWinNutCount = false) const;
  // The same for each seat, without partners.
  std::vector<int> WinNutCounts() const;
  // Whether all pieces of a seat are in the yard.
  bool CheckPlayerNut(int seat) const;

  int NutCount() const;
  // The side for which a seat plays: its team in a friendly game, otherwise the seat itself.
  int SideOf(int seat) const;
  Board GetBoard() const { return {settings.seats > 4 ? 6 : 4}; }
  // The corner of the board at which a seat has its entry and safe house.
  int BoardSeat(int seat) const { return settings.online && settings.seats == 2 ? 2 * seat : seat; }
  // How many steps a piece of this seat has gone from its entry to a place; none while it is in the yard.
  int CountSteps(int seat, int place) const { return place < 0 ? 0 : GetBoard().CountSteps(BoardSeat(seat), place); }

  bool operator==(const Game&) const = default;

 private:
  struct Nut {
    int seat, nut;
  };
  std::optional<Nut> FindNut(int place) const;
  bool CanLand(int seat, int place) const;
  bool CanMove(int nut, int moveAmount) const;
  void Do(int seat, const Roll& move, Events& events);
  void Do(int seat, const MoveNut& move, Events& events);
  void EndTurn();
};

std::string ToString(const Game& game);

}  // namespace veloria::rules::ludo
