#pragma once

#include <array>
#include <optional>
#include <string>
#include <variant>

#include "rules/ludo/Board.h"

namespace veloria::rules::ludo {

// Ludo, for two to six players. Each has up to four pieces (nuts) in his yard, and brings them round the ring into his
// safe house. In turn one rolls the die and moves one piece as far as it says, if any can. A six lets a piece out of
// the yard onto the entry place, and its player rolls again. Pieces pass over each other, but a place holds only one:
// to land on one's own is not allowed, and another's is kicked back to its yard, unless it stands on its own entry.
// The first to have all pieces in the safe house wins. In a Friendly game those opposite each other are a team, spare
// each other's pieces, and win by the number that both have brought home.

inline constexpr int maxSeats = 6, maxNuts = 4;

struct Settings {
  int seats = 4;            // more than four play on the board for six
  int winCondition = 4;     // pieces to bring home; so many does each player have, but never more than four
  bool isFriendly = false;  // two teams of two
  bool online = false;      // two players sit opposite each other; at home they are neighbours
  bool operator==(const Settings&) const = default;
};

// Moves.
struct Roll {
  int value;
  bool operator==(const Roll&) const = default;
};
struct MoveNut {
  int nut;
  bool operator==(const MoveNut&) const = default;
};
using Move = std::variant<Roll, MoveNut>;

// What a move caused, in the order in which a table shows it.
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
  std::vector<int> walk;  // every place on its way; the last is where it stands now
};
struct NutKicked {
  int seat;
  int nut;
  int from;
};
struct GameOver {
  int side;  // the seat that won, or in a Friendly game the team
};
using Event = std::variant<Rolled, NoMoves, NutMoved, NutKicked, GameOver>;
using Events = std::vector<Event>;

enum class Phase { Roll, Move, Over };

// A piece in the yard has a negative place.
constexpr int YardPlace(int nut) { return -(nut + 1); }

struct Table {
  Phase phase = Phase::Roll;
  int turn = 0;
  int dice = 0;                                           // the roll still to be moved; 0 when there is none
  std::array<std::array<int, maxNuts>, maxSeats> places;  // by seat and piece

  bool operator==(const Table&) const = default;
};

// A whole game as a value: copy it to keep a moment, compare it, play on from it. Nothing in it is hidden. Apply alone
// changes it.
struct Game {
  Settings settings;
  Table table;

  explicit Game(Settings settings = {}, int firstSeat = 0);

  // What a seat may do now; nothing when others are to move.
  std::vector<Move> LegalMoves(int seat) const;
  bool IsLegal(int seat, const Move& move) const;
  // Makes a move. Throws an Error, and changes nothing, when it is not legal.
  Events Apply(int seat, const Move& move);

  // The pieces of the seat on turn that may move so far.
  std::vector<int> GetAllPossibilities(int moveAmount) const;
  // The places that a piece would go over; none when the way is too long, or it can't leave the yard. It doesn't matter
  // who stands where it would land.
  std::vector<int> GetCurrentNutPossibility(int seat, int nut, int moveAmount) const;
  // How many pieces of a seat are in the safe house, with those of its partner if wanted.
  int WinNutCount(int seat, bool teamWinNutCount = false) const;
  // Whether all pieces of a seat are in the yard.
  bool CheckPlayerNut(int seat) const;

  int NutCount() const;
  Board GetBoard() const { return {settings.seats > 4 ? 6 : 4}; }
  // Where on the board a seat has its entry and its safe house.
  int BoardSeat(int seat) const { return settings.online && settings.seats == 2 ? 2 * seat : seat; }

  bool operator==(const Game&) const = default;

 private:
  struct Nut {
    int seat, nut;
  };
  std::optional<Nut> FindNut(int place) const;
  bool CanLand(int seat, int place) const;
  bool CanMove(int nut, int moveAmount) const;
  int SideOf(int seat) const;
  void Do(int seat, const Roll& move, Events& events);
  void Do(int seat, const MoveNut& move, Events& events);
  void EndTurn();
};

std::string ToString(const Game& game);

}  // namespace veloria::rules::ludo
