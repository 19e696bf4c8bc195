/*
 * Decides which cards are legal, who wins a trick, and what the players learn from each card. Put
 * adds a card to both `trick` and `played`, classifies it with LastPlayed and passes broken suits
 * to NoteBreak. TakeTrick scores the trick and empties it, while `played` grows until ClearHand.
 * `trump` must be set before the first Put, because LastPlayed dereferences it.
 */
#include "games/rules/TrickTable.h"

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

const Play& Winner(const Trick& trick, Trump trump) {
  const Suit led = trick.front().card.suit;
  return *std::ranges::max_element(trick, {}, [&](const Play& play) {
    // GetValue is at most 14, so the factor 100 lets the rank decide first. With Pik led and
    // another suit as trump, the Ace of Pik gives 114, a trump 2 gives 202, and a discarded Ace
    // just 14.
    const int rank = IsTrump(play.card, trump) ? 2 : play.card.suit == led ? 1 : 0;
    return rank * 100 + GetValue(play.card, trump);
  });
}

Blow BlowOf(const CardPlayed& play, Trump trump) {
  if (play.card.value == ace && IsTrump(play.card, trump)) return Blow::Shines;
  if (!play.holdsTrick) return Blow::Lands;
  if (play.kind == PlayKind::Cut) return Blow::Strikes;
  return play.kind == PlayKind::Follow || GetValue(play.card, trump) == ace ? Blow::Hits : Blow::Lands;
}

CardPlayed TrickTable::LastPlayed() const {
  const auto [seat, card] = trick.back();
  // Following is tested before cutting, so a trump played on a led trump is a Follow.
  const PlayKind kind = trick.size() == 1                      ? PlayKind::Lead
                        : card.suit == trick.front().card.suit ? PlayKind::Follow
                        : IsTrump(card, *trump)                ? PlayKind::Cut
                                                               : PlayKind::Discard;
  return {seat, card, kind, Winner(trick, *trump) == trick.back()};
}

CardPlayed TrickTable::Put(int seat, Card card) {
  trick.push_back({seat, card});
  played.push_back({seat, card});
  const CardPlayed play = LastPlayed();
  if (play.kind == PlayKind::Lead) return play;

  // The winner is the best card so far, so a later card of the partner doesn't undo the note.
  const bool lostHighCard = Value(card) > 10 && TeamOf(Winner(trick, *trump).seat) != TeamOf(seat);
  if (play.kind != PlayKind::Follow || lostHighCard) NoteBreak(seat, trick.front().card.suit);
  return play;
}

void TrickTable::NoteBreak(int seat, Suit suit) {
  for (int other = 0; other < seats; ++other) {
    if (other == seat) continue;
    Memory& noted = memory[other];
    (TeamOf(other) == TeamOf(seat) ? noted.friendBreak : noted.opponentBreak)[static_cast<int>(suit)] = true;
  }
}

TrickTaken TrickTable::TakeTrick() {
  // Winner returns a reference into `trick`, so the seat is copied before the trick is cleared.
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
