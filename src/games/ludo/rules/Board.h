#pragma once

#include <vector>

namespace veloria::rules::ludo {

// The places of a Ludo board, numbered as in saved games and messages. The ring comes first, with ten places for each
// seat, beginning at the entry of seat 0. Then come the safe houses, with four places for each seat. A piece enters the
// ring at its seat's entry, goes round once, and turns into its safe house just before it would reach the entry again.
struct Board {
  static constexpr int positionsBetweenPlayers = 10;
  static constexpr int safeHouses = 4;

  int seats = 4;  // the number of seats round the board, four or six

  int GetRingSize() const { return positionsBetweenPlayers * seats; }
  int GetNutPlacesCount() const { return GetRingSize() + safeHouses * seats; }
  int GetPlayerEnterPosition(int seat) const { return seat * positionsBetweenPlayers; }
  int GetPlayerEndPosition(int seat) const { return GetPosition(seat, GetRingSize() - 1); }
  int GetPlayerSafeHouseStartPosition(int seat) const { return GetRingSize() + seat * safeHouses; }
  bool IsPlayerInSafeHouse(int position, int seat) const;

  // `GetPosition` gives the place that a piece reaches after so many steps from its entry. `CountSteps` gives the
  // number of steps from the entry to a place.
  int GetPosition(int seat, int steps) const;
  int CountSteps(int seat, int position) const;
  // The number of steps from the entry to the last place of the safe house.
  int GetLastStep() const { return GetRingSize() + safeHouses - 1; }

  // All places on the way of this seat's pieces, from the entry to the safe house, in their order.
  std::vector<int> GenerateTargetPositions(int seat) const;
  // The numbers of all places, for showing the board turned to the player on this seat. The number at index i is that
  // of the place which this player sees where the player on seat 0 sees place i.
  std::vector<int> GenerateAllPositions(int seat) const;
};

}  // namespace veloria::rules::ludo
