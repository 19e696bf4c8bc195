#pragma once

#include "rules/hokm/Game.h"

namespace veloria::rules::hokm {

// The computer players. Each choice takes only what the player may know: the open table and its own cards.

// The suit the hakem holds most of; of equals the later one.
Trump AiChooseTrump(const Cards& hand);

// The card to play now; always a legal one. The hand must not be empty.
Card AiPlayCard(const TrickTable& table, int seat, const Cards& hand, Random& random);

// Any move, whatever the game asks of this seat.
Move AiMove(const Game& game, int seat, Random& random);

}  // namespace veloria::rules::hokm
