#pragma once

#include "games/rules/Card.h"
#include "models/room/Cards.h"

namespace veloria {

// Reads one of the decks that were shuffled in advance for a room. Throws Error unless it has each card once.
rules::Cards ToDeck(const models::List<models::ShuffledCard>& decks, int place);

// Converts the number by which a room's records name a card to the card itself. Throws Error when there is no such
// card.
rules::Card CardOf(int index);

}  // namespace veloria
