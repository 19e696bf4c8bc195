/*
 * Converts between the steps a piece has gone and the numbers of the places, and lists the places
 * in the order in which a seat meets them.
 */
#include "games/ludo/rules/Board.h"

namespace veloria::rules::ludo {

bool Board::IsPlayerInSafeHouse(int position, int seat) const {
  const int start = GetPlayerSafeHouseStartPosition(seat);
  return position >= start && position < start + safeHouses;
}

// With four seats, seat 1 enters at 10: 35 steps lead to (10 + 35) % 40 = 5, and 41 steps to 44 +
// 41 - 40 = 45, in its house.
int Board::GetPosition(int seat, int steps) const {
  const int ring = GetRingSize();
  if (steps < ring) return (GetPlayerEnterPosition(seat) + steps) % ring;
  return GetPlayerSafeHouseStartPosition(seat) + steps - ring;
}

// A house position must belong to this seat; another seat's house gives a meaningless count.
int Board::CountSteps(int seat, int position) const {
  const int ring = GetRingSize();
  if (position < ring) return (position - GetPlayerEnterPosition(seat) + ring) % ring;
  return position - GetPlayerSafeHouseStartPosition(seat) + ring;
}

std::vector<int> Board::GenerateTargetPositions(int seat) const {
  std::vector<int> positions;
  for (int steps = 0; steps <= GetLastStep(); ++steps) positions.push_back(GetPosition(seat, steps));
  return positions;
}

// The other houses follow in turning order, so for seat 1 index 44 holds 48, the start of seat 2's
// house.
std::vector<int> Board::GenerateAllPositions(int seat) const {
  std::vector<int> positions = GenerateTargetPositions(seat);
  for (int i = 1; i < seats; ++i) {
    for (int house = 0; house < safeHouses; ++house) {
      positions.push_back(GetPlayerSafeHouseStartPosition((seat + i) % seats) + house);
    }
  }
  return positions;
}

}  // namespace veloria::rules::ludo
