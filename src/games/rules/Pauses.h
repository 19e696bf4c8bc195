#pragma once

#include <algorithm>

// How many seconds the tables take to show what happens. The players' games pause for these times, and the services let
// the next player's time begin after them, so a motion that is changed here changes its wait, too.
// `tests/games/table/online/Turns.cpp` finds motions that outlast their wait.
namespace veloria::rules::pauses {

// The services add one of these to each motion. `link`: a change is on its way to the players' games for a moment.
// `rest`: after a longer scene, everybody gets half a second to look at the table.
inline constexpr float link = 0.2f, rest = 0.5f;

// Several equal pauses, one after the other: each ends only with the next of 60 frames a second.
constexpr float Repeated(int times, float pause) {
  return static_cast<float>(times * (static_cast<int>(pause * 60) + 1)) / 60;
}

// --- Cards ---
inline constexpr float cardFlies = 0.2f;                         // from the hand onto the table
inline constexpr float cardIsDealt = 0.03f, nextSeatIs = 0.06f;  // while cards are dealt to one seat after the other
inline constexpr float handIsSorted = 0.5f;
inline constexpr float cardsGather = 0.35f;  // in one place, before they are given away or dealt again
inline constexpr float cardsAreGiven = 0.27f;
inline constexpr float goalIsRead = 2.5f;

constexpr float Dealing(int seats, int cards) {
  return static_cast<float>(seats) * (Repeated(cards, cardIsDealt) + Repeated(1, nextSeatIs));
}

inline constexpr float trickIsSeen = 1;
constexpr float TakingTrick() { return trickIsSeen + cardsGather + cardsAreGiven; }

// --- Hokm ---
inline constexpr float hakemsCard = 0.3f, aceIsSeen = 0.65f, drawIsRead = 2.5f;
constexpr float LookingAtAce(int draws) {
  return std::max(aceIsSeen, drawIsRead - hakemsCard * static_cast<float>(draws));
}

inline constexpr float hokmHandBegins = 0.6f;
constexpr float DealingForHakem(int seats) { return hokmHandBegins + Dealing(seats, 5) + handIsSorted; }
// Each card that is drawn for the hakem pauses twice: as it flies, and when it has turned over.
constexpr float BeginningHokm(int draws, int seats) {
  return goalIsRead + Repeated(draws, hakemsCard) + Repeated(draws, 0) + LookingAtAce(draws) + cardsGather +
         DealingForHakem(seats);
}
constexpr float DealingAfterTrump() { return 2 * Dealing(4, 4) + handIsSorted; }

inline constexpr float wonTrick = 0.05f, wonTricksAreSeen = 0.5f, lastTrickLands = 0.1f;
inline constexpr float leftCard = 0.1f, noneIsLeft = 1.15f;
inline constexpr int leftCardsAreSeen = 5;
// The tricks of the winners fly to the score, and then the cards that are left in the hands lie open for some seconds.
constexpr float EndingHokmHand(int tricks, int left) {
  return Repeated(2 * tricks, wonTrick) + wonTricksAreSeen + lastTrickLands +
         (left > 0 ? Repeated(left, leftCard) + leftCardsAreSeen : noneIsLeft) + cardsGather;
}

// --- Shelem ---
inline constexpr float bidIsSeen = 0.6f, shelemIsSeen = 1.5f, redealIsRead = 2;
inline constexpr float shelemHandBegins = 0.5f, widowCardIsLaid = 0.2f;
constexpr float DealingShelem() {
  return shelemHandBegins + Dealing(4, 12) + Repeated(4, widowCardIsLaid) + handIsSorted;
}

inline constexpr float hakemIsRead = 1, widowCardIsTaken = 0.25f, widowIsTaken = 0.5f, widowIsSorted = 0.6f;
// Only the hakem sees the four cards, and gets a moment more for them.
constexpr float TakingWidow(bool isHakem) {
  return hakemIsRead + Repeated(4, widowCardIsTaken) + widowIsTaken + (isHakem ? widowIsSorted : 0);
}
inline constexpr float cardIsPutAway = 0.3f;
inline constexpr float shelemResultIsRead = 2, shelemScoresAreSeen = 5;

// --- Four Stones ---
inline constexpr float roundBegins = 1, setBegins = 0.5f, openCardIsLaid = 0.2f;
constexpr float DealingSet(int seats) { return setBegins + Dealing(seats, 4) + handIsSorted; }
constexpr float DealingRound(int seats) { return roundBegins + DealingSet(seats) + Repeated(4, openCardIsLaid); }

inline constexpr float stoneIsSeen = 0.6f, captureIsSeen = 0.7f;
constexpr float Capturing() { return captureIsSeen + cardsGather + cardsAreGiven; }
inline constexpr float sweepStrikes = cardFlies + 0.1f, sweepFlies = 0.45f, sweepIsSeen = 0.25f;
constexpr float Sweeping() { return sweepStrikes + sweepFlies + sweepIsSeen; }
inline constexpr float stonesAreCounted = 8;

// --- Zeviz Izevad and Uno ---
inline constexpr float handIsSeen = 1, firstCardIsSeen = 0.8f;
inline constexpr float cardIsLaid = 0.35f, penaltyIsSeen = 0.6f, newDirectionIsSeen = 0.5f, skipIsSeen = 0.7f,
                       suitIsRead = 0.7f, drawnCardsAreSeen = 0.3f;
constexpr float Drawing(int cards) { return static_cast<float>(cards) * Dealing(1, 1) + drawnCardsAreSeen; }

// --- Ludo ---
inline constexpr float dieRolls = 1, pieceStarts = 0.1f, pieceRests = 0.1f;
inline constexpr float pieceStrikes = 0.25f, mostUntilStruck = 3, homeIsSeen = 2;
// `hop` is the time in which a piece moves on by one place, which each table chooses for itself.
constexpr float Walking(int places, float hop) {
  return pieceStarts + Repeated(places, hop) + Repeated(places, pieceRests);
}
constexpr float Striking(float hop) { return pieceStrikes + mostUntilStruck + 3 * hop; }

}  // namespace veloria::rules::pauses
