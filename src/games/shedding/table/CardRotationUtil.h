#pragma once

#include <array>

namespace veloria {

struct CardRotationUtil {
  // The angle by which a card is turned while it flies to a player, in degrees. It is only used at tables for six,
  // where players also sit at the corners. Otherwise cards fly upright.
  static constexpr int GetRotationDegree(int playerIndex, int playerCount) {
    constexpr std::array degrees = {0, 45, 90, -45, -125, -90};
    return playerCount == 6 && playerIndex > 0 && playerIndex < 6 ? degrees[static_cast<std::size_t>(playerIndex)] : 0;
  }
};

}  // namespace veloria
