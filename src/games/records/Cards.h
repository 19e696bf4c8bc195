#pragma once

#include "games/rules/Card.h"
#include "games/uno/rules/Card.h"
#include "models/room/FourStones.h"
#include "models/room/Shedding.h"

// Converts playing cards from the form in which the games' rules use them to the records that are stored and sent.
namespace veloria::records {

models::HokmCardData ToRecord(rules::Card card);
models::UnoCardData ToRecord(rules::uno::Card card);
models::FourStoneCard ToStoneRecord(rules::Card card);

// Returns the card at a position in the unshuffled deck. The position may come from another player's game, so it can be
// wrong: then there is no card.
template <typename Card = rules::Card>
std::optional<Card> CardAt(int index) {
  if (index < 0 || index >= rules::deckSize) return std::nullopt;
  return Card::At(index);
}

template <typename Cards>
models::List<std::uint8_t> IndexesOf(const Cards& cards) {
  models::List<std::uint8_t> indexes;
  for (const auto& card : cards) indexes.push_back(static_cast<std::uint8_t>(card.Index()));
  return indexes;
}

}  // namespace veloria::records
