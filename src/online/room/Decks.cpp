/*
 * Turns a stored list of card indexes into a deck, and checks it against the full deck.
 */
#include "online/room/Decks.h"

#include "base/Error.h"
#include "records/Cards.h"

namespace veloria {

rules::Cards ToDeck(const models::List<models::ShuffledCard>& decks, int place) {
  rules::Cards deck;
  if (place >= 0 && place < static_cast<int>(decks.size())) {
    for (const std::uint8_t index : decks[static_cast<std::size_t>(place)].cardsIndex) {
      if (const auto card = records::CardAt(index)) deck.push_back(*card);
    }
  }
  // Only the copy is sorted, so the deck keeps its stored order. A bad place or an unknown index
  // leaves it short and ends in the Error.
  rules::Cards sorted = deck;
  std::ranges::sort(sorted);
  if (sorted != rules::FullDeck()) throw Error("The room has no whole deck " + std::to_string(place));
  return deck;
}

}  // namespace veloria
