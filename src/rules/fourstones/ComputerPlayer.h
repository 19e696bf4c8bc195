#pragma once

#include "rules/fourstones/Game.h"

namespace veloria::rules::fourstones {

// The computer players. Each choice takes only what the player may know: the cards on the table and its own.

// How much the computer likes to win these cards.
int CalculateCardScore(const Cards& cards);

// The card to throw from a hand that can take nothing: the least useful.
Card GetLowScoreCard(const Cards& hand, Random& random);

// The card with the most valuable capture, of equals the first. What it takes in the end may be a plainer capture: a
// computer weighs them all, but makes the first. The hand must not be empty.
Card AiPlayCard(const Cards& table, const Cards& hand, Random& random);

// Any move, whatever the game asks of this seat.
Move AiMove(const Game& game, int seat, Random& random);

}  // namespace veloria::rules::fourstones
