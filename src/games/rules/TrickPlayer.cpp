#include "games/rules/TrickPlayer.h"

namespace veloria::rules {

Card TrickPlayer::Choose() const {
  if (CardsCount() == 1) return hand.front();
  if (TurnNum() == 0) return Lead();
  return led.empty() ? PlayVoid() : FollowSuit();
}

Card TrickPlayer::Lead() const {
  if (others.empty()) {
    if (IsLate()) return trumps.back();
    return Dares() ? Second(trumps) : trumps.front();
  }
  if (HokmCount() > 5 && CardsCount() > 4 && trumps.size() > 2) return Second(trumps);

  const Card top = others.back();
  if (Value(top) == king) {
    if (AcePlayed(top.suit) && !OpponentBreakCard(top)) return top;
    return BreakCard().value_or(Shed(others));
  }
  if (FriendNeedsHokm()) return trumps.empty() ? others.front() : trumps.front();
  if (const auto card = BreakCard()) return *card;
  if (CardsCount() < 6 && trumps.size() > 2 && Dares()) return Second(trumps);
  if (CardsCount() < 6 || trumps.size() < 3 || !IsLate()) return SafeSkipCard().value_or(others.front());
  return Dares() ? Second(trumps) : trumps.front();
}

Card TrickPlayer::FollowSuit() const {
  const int top = TopValue(led);
  if (bestTrump || (TurnNum() == 3 && Ours()) || top < bestLed) return Ours() ? Feed(led) : Shed(led);
  if (TurnNum() == 3) return *LowestAbove(led, bestLed);
  if (TurnNum() == 2 && !Ours()) return Strike(led);
  // The partner is winning the trick with a card that is as good as the Ace, so this player saves their own Ace.
  if (Ours() && top == ace && (bestLed == king || (bestLed == queen && TurnNum() == 2))) return Feed(led);
  if (top == king || (top == queen && !Ours())) return SpareHonour(led);
  return TurnNum() == 2 && led == trumps ? led[led.size() / 2] : Strike(led);
}

Card TrickPlayer::PlayVoid() const {
  if (TurnNum() == 3 && Ours()) return Feed(Discards());
  if (trumps.empty()) return Shed(others);
  if (bestTrump) return PlayOnCut();
  // If only a few cards of the led suit were played so far and the trick holds only low ones, the partner may well win
  // it. So this player saves their trumps, except near the end of the hand.
  if (TurnNum() == 1 && SumCardsPlayed(LedSuit()) <= 3 && bestLed <= 7)
    return IsLate() ? trumps.back() : Shed(Discards());
  if (Ours() && ((LastRound() && bestLed < jack) || (TurnNum() == 2 && IsNearlyOver()))) return Second(trumps);
  return Ours() && bestLed >= jack ? Feed(Discards()) : Feed(trumps);
}

// Chooses a card when another player has already played a trump to this trick, and this hand has none of the led suit.
Card TrickPlayer::PlayOnCut() const {
  if (TopValue(trumps) < bestTrump) return Shed(Discards());
  if (Ours()) return Feed(Discards());
  if (TopValue(trumps) == king && TurnNum() < 3 && IsLate()) {
    return AcePlayed(LedSuit()) ? trumps.back() : Shed(Discards());
  }
  return *LowestAbove(trumps, bestTrump);
}

}  // namespace veloria::rules
