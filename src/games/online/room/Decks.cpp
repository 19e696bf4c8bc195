/*
 * Turns the card numbers in a room's records into cards, either from decks shuffled in advance or,
 * when the records hold it, through the covered-cards text.
 */
#include "games/online/room/Decks.h"

#include "base/Error.h"
#include "games/records/Cards.h"

namespace veloria {

rules::Cards ToDeck(const models::List<models::ShuffledCard>& decks, int place) {
  rules::Cards deck;
  // A wrong `place` leaves the deck empty and an unknown index leaves it short, so both end in the
  // Error below.
  if (place >= 0 && place < static_cast<int>(decks.size())) {
    for (const std::uint8_t index : decks[static_cast<std::size_t>(place)].cardsIndex) {
      if (const auto card = records::CardAt(index)) deck.push_back(*card);
    }
  }
  if (!rules::IsWholeDeck(deck)) throw Error("The room has no whole deck " + std::to_string(place));
  return deck;
}

SeenCards::SeenCards(const RoomRecords& records) {
  if (const std::string* const seen = records.TextOf(records::coveredCards)) {
    seen_ = *seen;
  } else {
    decks_ = records.Get<models::RoomMetaData>().shuffledCards;
  }
}

rules::Cards SeenCards::Deck(int place) const {
  if (!seen_) return ToDeck(decks_, place);
  rules::Cards deck;
  // Reads one number for each position from `firstCovered` on, so `place` has no effect here.
  // Cards that the player may not see yet stay in the deck as covered ones.
  for (int i = 0; i < rules::deckSize; ++i) deck.push_back(At(records::firstCovered + i));
  return deck;
}

rules::Card CardOf(int index) {
  const auto card = records::CardAt(index);
  if (!card) throw Error("There is no card " + std::to_string(index));
  return *card;
}

}  // namespace veloria
