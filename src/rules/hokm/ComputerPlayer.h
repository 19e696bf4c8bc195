#pragma once

#include "rules/hokm/Game.h"

namespace veloria::rules::hokm {

// How computer players choose at Hokm. They know only the open table and their own hand.

// The suit of which the hakem holds most cards; among equals the later one.
Trump AiChooseTrump(const Cards& hand);

// The card to play now; always a legal one. The hand must not be empty.
Card AiPlayCard(const TrickTable& table, int seat, const Cards& hand, Random& random);

// Makes any kind of move that the game asks of this seat.
Move AiMove(const Game& game, int seat, Random& random);

}  // namespace veloria::rules::hokm
