/*
 * Reads the table once, in the constructor, and sorts the hand into lists that the other methods
 * search. The object keeps references to the table, the hand and the random source, so these must
 * outlive it, but its lists and best values don't follow later changes. A trump must be set even
 * before the first card is led.
 */
#include "games/rules/TrickMind.h"

namespace veloria::rules {

TrickMind::TrickMind(const TrickTable& table, int seat, const Cards& hand, Random& random)
    : hand(hand), table_(table), seat_(seat), random_(random) {
  if (!table.trick.empty()) {
    const Suit suit = LedSuit();
    for (const Play& play : table.trick) {
      if (play.card.suit == suit) {
        bestLed = std::max(bestLed, Value(play.card));
      } else if (IsTrump(play.card, *table.trump)) {
        bestTrump = std::max(bestTrump, Value(play.card));
      }
    }
    // Counts from the end of the trick: with three seats, one card on the table gives 2, and two
    // cards give 3.
    turnNum_ = static_cast<int>(table.trick.size()) + 4 - table.seats;
    ours_ = TeamOf(Winner(table.trick, *table.trump).seat) == TeamOf(seat);
  }
  for (Cards* cards : {&led, &trumps, &others}) cards->reserve(hand.size());
  Cards sorted = hand;
  std::ranges::stable_sort(sorted, {}, [&](Card card) { return Value(card); });
  for (Card card : sorted) {
    (IsTrump(card, *table.trump) ? trumps : others).push_back(card);
    // If trumps were led, a trump is in both `led` and `trumps`.
    if (!table.trick.empty() && card.suit == LedSuit()) led.push_back(card);
  }
}

int TrickMind::HokmCount() const {
  const auto played = std::ranges::count_if(
      table_.played, [&](const Play& play) { return play.seat == seat_ && IsTrump(play.card, *table_.trump); });
  return static_cast<int>(trumps.size() + played);
}

int TrickMind::SumCardsPlayed(Suit suit) const {
  return static_cast<int>(
      std::ranges::count_if(table_.played, [&](const Play& play) { return play.card.suit == suit; }));
}

bool TrickMind::AcePlayed(Suit suit) const {
  return std::ranges::any_of(table_.played,
                             [&](const Play& play) { return play.card.suit == suit && Value(play.card) == ace; });
}

std::optional<Card> TrickMind::BreakCard() const {
  // The hand isn't sorted, so this needn't be the lowest such card.
  for (Card card : hand) {
    if (Me().friendBreak[static_cast<int>(card.suit)] && !OpponentBreakCard(card)) return card;
  }
  return std::nullopt;
}

std::optional<Card> TrickMind::SafeSkipCard() const {
  for (Card card : others) {
    if (!OpponentBreakCard(card)) return card;
  }
  return std::nullopt;
}

std::optional<Card> TrickMind::LowestAbove(const Cards& cards, int value) const {
  // Needs a list sorted upwards. Callers that use the result unchecked must know that the last
  // card is higher than `value`.
  for (Card card : cards) {
    if (Value(card) > value) return card;
  }
  return std::nullopt;
}

}  // namespace veloria::rules
