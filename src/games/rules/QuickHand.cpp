/*
 * Plays a hand on bit sets, one card at a time. Lay records a card and, when the trick is full,
 * credits it to a team and lets its winner lead; FinishTrick and PlayOut repeat Choose and Lay.
 * Choose relies on the led suit, best card and holder that Lay has kept.
 */
#include "games/rules/QuickHand.h"

namespace veloria::rules {

void QuickHand::Lay(int place) {
  const CardBits card = BitAt(place);
  hands[turn_] &= ~card;
  unplayed &= ~card;
  points_ += deck_->points[place];
  if (laid_ == 0) led_ = place / 16;
  // Within a suit the higher place wins; from another suit only a trump does. So once a trump has
  // cut the trick, a card of the led suit can't take it back.
  if (laid_ == 0 || (place / 16 == best_ / 16 ? place > best_ : (card & deck_->trumps) != 0)) {
    best_ = place;
    holder_ = turn_;
  }
  turn_ = turn_ + 1 == seats_ ? 0 : turn_ + 1;
  if (++laid_ < seats_) return;
  ++taken.tricks[TeamOf(holder_)];
  taken.points[TeamOf(holder_)] += points_;
  turn_ = holder_;
  // led_, best_ and holder_ keep their old values until the next lead replaces them.
  laid_ = points_ = 0;
}

void QuickHand::FinishTrick() {
  while (laid_ > 0) Lay(Choose());
}

void QuickHand::PlayOut(int tricksToWin) {
  while (hands[turn_] && std::max(taken.tricks[0], taken.tricks[1]) < tricksToWin) Lay(Choose());
}

int QuickHand::Choose() const {
  if (laid_ == 0) return Lead();
  const CardBits suit = hands[turn_] & SuitBits(led_);
  return suit ? Follow(suit) : PlayVoid();
}

// Draws trumps if the player has enough of them, then plays cards that nobody can beat, and then a low one.
int QuickHand::Lead() const {
  const CardBits hand = hands[turn_], others = Others();
  const CardBits trumps = hand & deck_->trumps, otherTrumps = others & deck_->trumps;
  // Both sets lie in one suit, so the greater number holds the highest trump. Against five other
  // trumps, three are enough (6 >= 5), but two aren't.
  if (otherTrumps && trumps > otherTrumps && 2 * std::popcount(trumps) >= std::popcount(otherTrumps)) {
    return Highest(trumps);
  }

  // An unbeatable card is safest in the suit of which the others still hold most cards.
  int safest = -1, most = -1;
  for (int suit = 0; suit < suitCount; ++suit) {
    const CardBits own = hand & ~deck_->trumps & SuitBits(suit), rest = others & SuitBits(suit);
    // Skips a suit in which the others have the top card or the player has none.
    if (own <= rest || std::popcount(rest) <= most) continue;
    safest = Highest(own);
    most = std::popcount(rest);
  }
  return safest >= 0 ? safest : Shed(hand);
}

bool QuickHand::IsOurs() const {
  if (TeamOf(holder_) != TeamOf(turn_)) return false;
  return IsLast() || IsCut() || BitAt(best_) > (Others() & SuitBits(led_));
}

int QuickHand::Follow(CardBits suit) const {
  if (IsOurs()) return Feed(suit);
  // After a cut, no card of the led suit can win.
  const CardBits winners = IsCut() ? 0 : Above(suit, best_);
  if (!winners) return Shed(suit);
  if (IsLast()) return winners & deck_->gifts ? Highest(winners & deck_->gifts) : Lowest(winners);
  const int top = Highest(winners);
  const bool isSure = BitAt(top) > (Others() & SuitBits(led_));
  // A top card that can still be beaten is played only if the opponents hold the trick.
  return isSure || TeamOf(holder_) != TeamOf(turn_) ? top : Shed(suit);
}

int QuickHand::PlayVoid() const {
  const CardBits hand = hands[turn_], trumps = hand & deck_->trumps;
  if (IsOurs()) return Feed(hand);
  const CardBits winners = IsCut() ? Above(trumps, best_) : trumps;
  if (!winners) return Shed(hand);
  return IsLast() && winners & deck_->gifts ? Highest(winners & deck_->gifts) : Lowest(winners);
}

int QuickHand::Shed(CardBits cards) const {
  const CardBits plain = cards & ~deck_->gifts;
  // Plain cards go first, then trumps; gifts go only when nothing else is left.
  for (const CardBits choice : {plain & ~deck_->trumps, plain}) {
    if (choice) return LowestRank(choice);
  }
  return LowestRank(cards);
}

int QuickHand::Feed(CardBits cards) const {
  const CardBits gifts = cards & deck_->gifts & ~deck_->trumps;
  return gifts ? HighestRank(gifts) : Shed(cards);
}

}  // namespace veloria::rules
