#pragma once

#include "rules/fourstones/Game.h"

namespace veloria::rules::fourstones {

// How computer players choose at Four Stones. They know only the cards on the table and their own hand.

// How much a computer player likes to win these cards.
int CalculateCardScore(const Cards& cards);

// The least useful card of a hand, for when no card can take anything.
Card GetLowScoreCard(const Cards& hand, Random& random);

// The card whose best capture is worth the most; among equals the first. The computer player then makes the first
// capture that this card allows, which may be worth less. The hand must not be empty.
Card AiPlayCard(const Cards& table, const Cards& hand, Random& random);

// Chooses the computer player's next move, whatever kind of move the game expects from this seat.
Move AiMove(const Game& game, int seat, Random& random);

}  // namespace veloria::rules::fourstones
