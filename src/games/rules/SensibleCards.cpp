#include "games/rules/SensibleCards.h"

namespace veloria::rules {
namespace {

class Choice {
 public:
  Choice(const TrickView& view, int (*pointsOf)(Card))
      : view_(view), pointsOf_(pointsOf), legal_(LegalCards(view.hand, view.table.trick)), unseen_(view.Unseen()) {
    if (view.table.trick.empty()) return;
    best_ = Winner(view.table.trick, *view.table.trump);
    isLast_ = static_cast<int>(view.table.trick.size()) == view.table.seats - 1;
    isPartners_ = TeamOf(best_.seat) == TeamOf(view.seat);
  }

  Cards Sensible() const {
    Cards cards = legal_;
    std::erase_if(cards, [&](Card card) {
      return view_.table.trick.empty() ? IsBadLead(card) : IsBadAnswer(card) || IsWasted(card);
    });
    return cards.empty() ? legal_ : cards;
  }

 private:
  // Nobody leads a ten or a five that can be beaten, a low card from a suit of which they hold the best one, or a King
  // into the Ace, except with the Queen behind it. In a game for two, half of the Aces lie aside, so that a King may
  // well be led.
  bool IsBadLead(Card card) const {
    if (!IsBeatable(card)) return false;
    if (pointsOf_(card) > 0 || HoldsSafeBest(card.suit)) return true;
    const bool isSideKing = view_.table.Value(card) == king && !IsTrump(card);
    return isSideKing && view_.table.seats > 2 &&
           !HasLegal([&](Card other) { return other.suit == card.suit && view_.table.Value(other) == queen; });
  }

  // Whether the player could lead the best card that is left of a side suit, and would win with it as far as they know.
  bool HoldsSafeBest(Suit suit) const {
    return !IsTrump({suit}) && !view_.MayBeCut(suit) &&
           HasLegal([&](Card other) { return other.suit == suit && !IsBeatable(other); });
  }

  bool IsBadAnswer(Card card) const {
    const bool wins = Beats(card, best_.card), follows = card.suit == view_.table.trick.front().card.suit;
    if (!follows && IsTrump(card) && HasLegal([&](Card other) { return !IsTrump(other); })) {
      const bool isPartnersForSure = isPartners_ && (isLast_ || !IsBeatable(best_.card));
      if (!wins || isPartnersForSure) return true;
    }
    if (wins || isPartners_) return false;
    if (pointsOf_(card) > 0 && HasLegal([&](Card other) { return pointsOf_(other) == 0; })) return true;
    return isLast_ && HasLegal([&](Card other) { return Beats(other, best_.card); });
  }

  // Whether a lower card of the same suit would do as well.
  bool IsWasted(Card card) const {
    const bool wins = Beats(card, best_.card);
    if (wins && !isLast_) return false;
    return HasLegal([&](Card other) {
      return other.suit == card.suit && view_.table.Value(other) < view_.table.Value(card) &&
             Beats(other, best_.card) == wins && pointsOf_(other) == pointsOf_(card);
    });
  }

  bool HasLegal(auto fits) const { return std::ranges::any_of(legal_, fits); }
  bool IsTrump(Card card) const { return rules::IsTrump(card, *view_.table.trump); }
  bool Beats(Card card, Card other) const {
    return card.suit == other.suit ? view_.table.Value(card) > view_.table.Value(other) : IsTrump(card);
  }
  // Whether somebody else may hold a higher card of the suit.
  bool IsBeatable(Card card) const {
    return std::ranges::any_of(unseen_, [&](Card other) { return other.suit == card.suit && Beats(other, card); });
  }

  const TrickView& view_;
  int (*const pointsOf_)(Card);
  const Cards legal_, unseen_;
  Play best_;  // the card that holds the trick
  bool isLast_ = false, isPartners_ = false;
};

}  // namespace

Cards SensibleCards(const TrickView& view, int (*pointsOf)(Card)) { return Choice(view, pointsOf).Sensible(); }

}  // namespace veloria::rules
