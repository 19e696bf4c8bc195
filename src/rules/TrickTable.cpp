/*
 * Decides which cards are legal, who holds a trick, and what the other seats learn from each play.
 * `Put` adds a card and updates their notes, `TakeTrick` credits the full trick to the winner's
 * team, and `ClearHand` resets all but the number of seats. `Put` and `TakeTrick` need `trump` to
 * be set, and `Put` doesn't check that the card is legal.
 */
#include "rules/TrickTable.h"

namespace veloria::rules {

bool CanIPlay(const Cards& hand, const Trick& trick) {
  return trick.empty() || std::ranges::find(hand, trick.front().card.suit, &Card::suit) == hand.end();
}

bool CheckCard(const Cards& hand, const Trick& trick, Card card) {
  if (std::ranges::find(hand, card) == hand.end()) return false;
  return CanIPlay(hand, trick) || card.suit == trick.front().card.suit;
}

Cards LegalCards(const Cards& hand, const Trick& trick) {
  Cards legal = hand;
  if (!CanIPlay(hand, trick)) std::erase_if(legal, [&](Card card) { return card.suit != trick.front().card.suit; });
  return legal;
}

// The trick must not be empty. The rank outweighs the value as long as values stay below 100: a
// trump of value 2 scores 202, a led card of value 14 only 114.
const Play& Winner(const Trick& trick, Trump trump) {
  const Suit led = trick.front().card.suit;
  return *std::ranges::max_element(trick, {}, [&](const Play& play) {
    const int rank = IsTrump(play.card, trump) ? 2 : play.card.suit == led ? 1 : 0;
    return rank * 100 + GetValue(play.card, trump);
  });
}

CardPlayed TrickTable::Put(int seat, Card card) {
  trick.push_back({seat, card});
  played.push_back({seat, card});
  const bool holdsTrick = Winner(trick, *trump) == trick.back();
  const Suit led = trick.front().card.suit;
  if (trick.size() == 1) return {seat, card, PlayKind::Lead, holdsTrick};

  const bool follows = card.suit == led;
  const bool lostHighCard = Value(card) > 10 && TeamOf(Winner(trick, *trump).seat) != TeamOf(seat);
  if (!follows || lostHighCard) NoteBreak(seat, led);
  return {seat, card,
          follows                 ? PlayKind::Follow
          : IsTrump(card, *trump) ? PlayKind::Cut
                                  : PlayKind::Discard,
          holdsTrick};
}

// If seat 1 breaks a suit at a table of four, seat 3 notes it as its friend's, seats 0 and 2 as an
// opponent's, without recording which one.
void TrickTable::NoteBreak(int seat, Suit suit) {
  for (int other = 0; other < seats; ++other) {
    if (other == seat) continue;
    Memory& noted = memory[other];
    (TeamOf(other) == TeamOf(seat) ? noted.friendBreak : noted.opponentBreak)[static_cast<int>(suit)] = true;
  }
}

TrickTaken TrickTable::TakeTrick() {
  // Copies the seat before the trick is cleared, because `Winner` returns a reference into it.
  const int seat = Winner(trick, *trump).seat;
  ++tricks[TeamOf(seat)];
  trick.clear();
  return {seat};
}

void TrickTable::ClearHand() {
  trump.reset();
  trick.clear();
  played.clear();
  tricks = {};
  memory = {};
}

}  // namespace veloria::rules
