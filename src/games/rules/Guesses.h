#pragma once

#include <algorithm>

// Until when spectators may guess who wins a game. Late guesses win the same prizes as early ones, so whoever could
// wait longer would see enough of the game to gain by guessing.
namespace veloria::rules::guesses {

// Hokm: a round is open until a team has won so many of its tricks.
inline constexpr int hokmTricks = 3;
// Shelem: the first round is open until so many of its tricks are played.
inline constexpr int shelemTricks = 4;
// Four Stones: the first round is open while the cards of its first set are played, and nobody has made a Soor.
inline constexpr int stonesSet = 1;
// Ludo: a game is open until a piece has gone so many steps.
inline constexpr int ludoSteps = 15;

// Calculates what a right guess brings in games where it is worth more to guess the side that lies behind. `perPoint`
// counts for each point that this side still needs, and for each by which it lies behind (`lead` is below 0). A guess
// never brings less than its price. At equal points it brings at most five thirds of that: with more, spectators would
// gain by guessing at every game.
constexpr int Prize(int price, int perPoint, int pointsToWin, int lead) {
  const int points = pointsToWin - lead;
  const int most = price > 0 ? 5 * price * points / (3 * std::max(pointsToWin, 1)) : perPoint * points;
  return std::max(price, std::min(perPoint * points, most));
}

}  // namespace veloria::rules::guesses
