/*
 * Picks a card by rules that depend on the place in the trick and on the cards held. Choose sends
 * a leader to Lead, a player with cards of the led suit to FollowSuit and the rest to PlayVoid,
 * which keeps the result legal. The lists of cards run from low to high, so the front is the
 * cheapest card and the back the strongest.
 */
#include "games/hokm/rules/MatchPlayer.h"

namespace veloria::rules::hokm {

Card MatchPlayer::Choose() const {
  if (CardsCount() == 1) return hand.front();
  if (TurnNum() == 0) return Lead();
  return led.empty() ? PlayVoid() : FollowSuit();
}

Card MatchPlayer::Lead() const {
  if (others.empty()) return trumps.front();
  const Card top = others.back();
  if (Value(top) == ace) return top;
  // True only from three trumps on; a player with one or two doesn't count as having trumps in the
  // tests below.
  const bool hasTrumps = trumps.size() > 2;
  if (HokmCount() > 5 && CardsCount() > 4 && hasTrumps) return trumps.back();
  if (Value(top) == king) {
    if (AcePlayed(top.suit) && !OpponentBreakCard(top)) return top;
    return BreakCard().value_or(others.front());
  }
  if (FriendNeedsHokm()) return trumps.empty() ? others.front() : trumps.back();
  if (const auto card = BreakCard()) return *card;
  if (CardsCount() < 6) return hasTrumps ? trumps.front() : others.front();
  if (hasTrumps && IsLate() && FlipsCoin()) return trumps.front();
  return SafeSkipCard().value_or(others.front());
}

Card MatchPlayer::FollowSuit() const {
  const int top = TopValue(led);
  if (bestTrump || top < bestLed) return led.front();
  // The last player spends no more than needed: with 5, 9 and queen against an 8, the 9 wins. The
  // check above ensures that such a card exists.
  if (TurnNum() == 3) return Ours() ? led.front() : *LowestAbove(led, bestLed);
  // The partner is winning the trick with a card that is as good as the Ace, so this player saves their own Ace.
  if (Ours() && top == ace && (bestLed == king || (bestLed == queen && TurnNum() == 2))) return led.front();
  if (TurnNum() == 2 && !Ours()) return led.back();
  if (top == king || (top == queen && !Ours())) return AcePlayed(LedSuit()) ? led.back() : Second(led);
  return TurnNum() == 2 && led == trumps ? trumps[trumps.size() / 2] : led.back();
}

Card MatchPlayer::PlayVoid() const {
  if (TurnNum() == 3 && Ours()) return Skip();
  if (trumps.empty()) return others.front();
  if (!bestTrump) {
    if (TurnNum() == 1 && bestLed <= 7 && SumCardsPlayed(LedSuit()) <= 3) return Skip();
    if (Ours() && ((LastRound() && bestLed < jack) || (TurnNum() == 2 && IsNearlyOver()))) return trumps.back();
    return Ours() && TurnNum() == 2 && bestLed >= jack ? Skip() : trumps.front();
  }
  if (TopValue(trumps) < bestTrump || Ours()) return Skip();
  if (TopValue(trumps) == king && TurnNum() < 3 && IsLate()) {
    return AcePlayed(LedSuit()) ? trumps.back() : Skip();
  }
  // A higher trump exists here, since a hand without one has returned above.
  return *LowestAbove(trumps, bestTrump);
}

}  // namespace veloria::rules::hokm
