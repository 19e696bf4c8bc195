#pragma once

#include "games/online/core/RoomRecords.h"
#include "games/records/CoveredCards.h"

namespace veloria {

// Reads one of the decks that were shuffled in advance for a room. Throws Error unless it has each card once.
rules::Cards ToDeck(const models::List<models::ShuffledCard>& decks, int place);

// The cards of an online table, as far as this player may see them. Older hosts send all cards to everybody.
class SeenCards {
 public:
  SeenCards() = default;
  explicit SeenCards(const RoomRecords& records);

  // The card for which a number in the room's records stands. One that this player may not see yet is a card of no suit
  // (`IsCovered`), which is equal to no other. Throws Error when there is no such card.
  template <typename Card = rules::Card>
  Card At(int number) const {
    const int index = records::SeenCard(seen_.value_or(""), number).value_or(number);
    if (index < 0 || index >= 2 * rules::deckSize) throw Error("There is no card " + std::to_string(number));
    return Card::At(index);
  }
  // The deck of the present hand. Older hosts have shuffled several decks; `place` tells which one was dealt.
  rules::Cards Deck(int place) const;

 private:
  std::optional<std::string> seen_;
  models::List<models::ShuffledCard> decks_;
};

inline bool IsCovered(const auto& card) { return card.Index() >= records::firstCovered; }

// Converts the number by which a room's records name a card to the card itself. Throws Error when there is no such
// card.
rules::Card CardOf(int index);

}  // namespace veloria
