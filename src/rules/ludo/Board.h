#pragma once

#include <vector>

namespace veloria::rules::ludo {

// The places of a board, numbered as in saved games and messages. A ring of ten places for each seat comes first, from
// seat 0's entry on; then the seats' safe houses, four places each. A piece enters the ring at its seat's entry, goes
// round once, and turns into its safe house after the place before its entry.
struct Board {
  static constexpr int positionsBetweenPlayers = 10;
  static constexpr int safeHouses = 4;

  int seats = 4;  // or 6

  int GetRingSize() const { return positionsBetweenPlayers * seats; }
  int GetNutPlacesCount() const { return GetRingSize() + safeHouses * seats; }
  int GetPlayerEnterPosition(int seat) const { return seat * positionsBetweenPlayers; }
  int GetPlayerEndPosition(int seat) const { return GetPosition(seat, GetRingSize() - 1); }
  int GetPlayerSafeHouseStartPosition(int seat) const { return GetRingSize() + seat * safeHouses; }
  bool IsPlayerInSafeHouse(int position, int seat) const;

  // The place that a piece reaches so many steps after its entry, and the way back from place to steps.
  int GetPosition(int seat, int steps) const;
  int CountSteps(int seat, int position) const;
  // The steps to the last place of the safe house.
  int GetLastStep() const { return GetRingSize() + safeHouses - 1; }

  // All places in the order in which a piece of this seat walks them.
  std::vector<int> GenerateTargetPositions(int seat) const;
  // The whole board as this seat sees it: what is first here lies where seat 0 sees place 0, and so on.
  std::vector<int> GenerateAllPositions(int seat) const;
};

}  // namespace veloria::rules::ludo
