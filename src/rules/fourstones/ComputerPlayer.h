#pragma once

#include "rules/fourstones/Game.h"

namespace veloria::rules::fourstones {

// How computer players choose at Four Stones. They know only the cards on the table and their own hand.

// How much a computer player likes to win these cards.
int CalculateCardScore(const Cards& cards);

// The least useful card of a hand, for when no card can take anything.
Card GetLowScoreCard(const Cards& hand, Random& random);

// The card whose best capture is worth the most; among equals the first. The capture that the computer player then
// makes may be a plainer one, because it weighs all captures but always makes the first. The hand must not be empty.
Card AiPlayCard(const Cards& table, const Cards& hand, Random& random);

// Makes any kind of move that the game asks of this seat.
Move AiMove(const Game& game, int seat, Random& random);

}  // namespace veloria::rules::fourstones
