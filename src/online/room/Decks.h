#pragma once

#include "models/room/Cards.h"
#include "rules/Card.h"

namespace veloria {

// One of a room's prepared decks. Throws Error unless it is a whole one, with each card once.
rules::Cards ToDeck(const models::List<models::ShuffledCard>& decks, int place);

// The card that a record names. Throws Error when there is no such card.
rules::Card CardOf(int index);

}  // namespace veloria
