/*
 * Builds, shuffles and checks decks, starting from the order that Card::At gives, and writes cards
 * as text.
 */
#include "games/rules/Card.h"

namespace veloria::rules {

Cards FullDeck() {
  Cards deck;
  deck.reserve(deckSize);
  for (int index = 0; index < deckSize; ++index) deck.push_back(Card::At(index));
  return deck;
}

Cards ShuffledDeck(Random& random) {
  Cards deck = FullDeck();
  random.Shuffle(deck);
  return deck;
}

bool IsWholeDeck(Cards deck) {
  // Sorting the copy undoes any shuffle; a missing or doubled card then makes the lists differ.
  std::ranges::sort(deck);
  return deck == FullDeck();
}

std::string ToString(Card card) {
  const std::string suit(1, "DPGK"[static_cast<int>(card.suit)]);
  // A king, 13, takes letter 2, the K.
  return suit + (card.value > 10 ? std::string(1, "JQKA"[card.value - jack]) : std::to_string(card.value));
}

std::string ToString(const Cards& cards) {
  std::string text;
  for (Card card : cards) text += (text.empty() ? "" : " ") + ToString(card);
  return text;
}

}  // namespace veloria::rules
