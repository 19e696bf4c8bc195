#pragma once

// Until when spectators may guess who wins a game. Late guesses win the same prizes as early ones, so whoever could
// wait longer would see enough of the game to gain by guessing.
namespace veloria::rules::guesses {

// Hokm: a round is open until a team has won so many of its tricks.
inline constexpr int hokmTricks = 3;
// Shelem: the first round is open until so many of its tricks are played.
inline constexpr int shelemTricks = 6;
// Four Stones: the first round is open while the cards of its first set are played, and nobody has made a Soor.
inline constexpr int stonesSet = 1;
// Ludo: a game is open until a piece has gone so many steps.
inline constexpr int ludoSteps = 15;

}  // namespace veloria::rules::guesses
