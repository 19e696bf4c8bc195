/*
 * Chooses a Hokm player's moves by fixed rules, without trying moves out. AiMove goes by the
 * phase, and in play hands over to CardChoice, which is built anew for each card. Choose then
 * leads, follows suit, or plays without the led suit. The tests in each branch run in order, and
 * later ones rely on what earlier ones ruled out.
 */
#include "rules/hokm/ComputerPlayer.h"

#include "base/Error.h"
#include "rules/TrickMind.h"

namespace veloria::rules::hokm {
namespace {

class CardChoice : TrickMind {
 public:
  using TrickMind::TrickMind;

  Card Choose() {
    if (CardsCount() == 1) return hand.front();
    if (TurnNum() == 0) return Lead();
    return led.empty() ? PlayVoid() : FollowSuit();
  }

 private:
  Card Lead() {
    if (others.empty()) {
      if (SumRound() > 5 || LastRound()) return trumps.back();
      return Dares() ? Second(trumps) : trumps.front();
    }
    if (HokmCount() > 5 && CardsCount() > 4 && trumps.size() > 2) return Second(trumps);

    const Card top = others.back();
    if (Value(top) == king) {
      if (AcePlayed(top.suit) && !OpponentBreakCard(top)) return top;
      return BreakCard().value_or(others.front());
    }
    if (FriendNeedsHokm()) return trumps.empty() ? others.front() : trumps.front();
    if (const auto card = BreakCard()) return *card;
    if (CardsCount() < 6 && trumps.size() > 2 && Dares()) return Second(trumps);
    // Past this line the hand has at least six cards, three of them trumps, and SumRound is at
    // least 6.
    if (CardsCount() < 6 || trumps.size() < 3 || SumRound() < 6) return SafeSkipCard().value_or(others.front());
    return Dares() ? Second(trumps) : trumps.front();
  }

  Card FollowSuit() {
    const Card low = led.front(), top = led.back();
    if (bestTrump) return low;
    // The last seat sees the whole trick, so it wins as cheaply as it can: with 5, Jack and Ace
    // over a 10, the Jack goes.
    if (TurnNum() == 3) return Ours() ? low : LowestAbove(led, bestLed).value_or(low);
    if (Value(top) < bestLed) return low;
    if (TurnNum() == 2 && !Ours()) return top;
    // The partner's card is as good as the Ace.
    if (Ours() && Value(top) == ace && (bestLed == king || (bestLed == queen && TurnNum() == 2))) return low;
    if (Value(top) == king || (Value(top) == queen && !Ours())) return Second(led);
    const bool trumpLed = !trumps.empty() && trumps == led;
    // With TurnNum 2, only a seat whose side holds the trick gets here; from five trumps it plays
    // index 2, the middle one.
    return TurnNum() == 2 && trumpLed ? led[led.size() / 2] : top;
  }

  Card PlayVoid() {
    if (TurnNum() == 3 && Ours()) return Discard();
    if (trumps.empty()) return others.front();
    if (bestTrump) return PlayOnTrump();
    // A low card of a suit that is still young: the partner may well take it.
    if (TurnNum() == 1 && SumCardsPlayed(LedSuit()) <= 3 && bestLed <= 7)
      return SumRound() > 5 || LastRound() ? trumps.back() : Discard();
    if (Ours() && ((LastRound() && bestLed < jack) || (TurnNum() == 2 && SumRound() > 10))) return Second(trumps);
    if (Ours() && TurnNum() == 2 && bestLed >= jack && !others.empty()) return others.front();
    return trumps.front();
  }

  // The trick is already cut.
  Card PlayOnTrump() {
    if (Ours() || TopValue(trumps) < bestTrump) return Discard();
    if (TopValue(trumps) == king && TurnNum() < 3 && SumRound() > 5)
      return AcePlayed(LedSuit()) ? trumps.back() : Discard();
    // A highest trump below bestTrump has already led to a discard, so there is a card here to
    // dereference.
    return *LowestAbove(trumps, bestTrump);
  }

  Card Discard() const { return others.empty() ? trumps.front() : others.front(); }
};

}  // namespace

Trump AiChooseTrump(const Cards& hand) {
  std::array<int, suitCount> counts{};
  for (Card card : hand) ++counts[static_cast<int>(card.suit)];
  int best = 0;
  for (int suit = 1; suit < suitCount; ++suit)
    if (counts[suit] >= counts[best]) best = suit;
  return static_cast<Trump>(best);
}

Card AiPlayCard(const TrickTable& table, int seat, const Cards& hand, Random& random) {
  return CardChoice(table, seat, hand, random).Choose();
}

Move AiMove(const Game& game, int seat, Random& random) {
  const Cards& hand = game.hands[seat];
  // Adding 14 lifts the 2 of trumps to 16, above a plain Ace at 14. The trump is dereferenced, so
  // it must be set before this is called.
  const auto worth = [&](Card card) { return card.value + (IsTrump(card, *game.table.trump) ? ace : 0); };
  switch (game.table.phase) {
    case Phase::Trump:
      return ChooseTrump{AiChooseTrump(hand)};
    case Phase::Remove:
      return RemoveCard{*std::ranges::min_element(hand, {}, worth)};
    case Phase::Choose: {
      const Cards offer = game.Offer(seat);
      // A card seen alone is kept from 10 up, which includes every trump. Of two equal cards the
      // first is kept.
      return WantCard{worth(offer[0]) >= (offer.size() == 2 ? worth(offer[1]) : 10)};
    }
    case Phase::Play:
      return PlayCard{AiPlayCard(game.table, seat, hand, random)};
    default:
      throw Error("Hokm: nobody has to move");
  }
}

}  // namespace veloria::rules::hokm
