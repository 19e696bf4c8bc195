#pragma once

#include "games/rules/CardBits.h"
#include "games/rules/Seats.h"

namespace veloria::rules {

// What each team has taken in a hand: its tricks, and the points of the cards in them.
struct Taken {
  std::array<int, 2> tricks{}, points{};
};

// A hand of a trick game in which it is known who holds which cards. Players with a few plain habits play it to its end
// in less than a microsecond. They don't look into each other's cards: players who do that win less, strange as it is.
class QuickHand {
 public:
  // The deck must live as long as the hand. `leader` leads the first trick.
  QuickHand(const DeckBits& deck, int seats, int leader)
      : unplayed(deck.all), deck_(&deck), seats_(seats), turn_(leader) {}

  // Plays a card of the player on turn.
  void Lay(int place);
  // Lets the players play on until the present trick is full.
  void FinishTrick();
  // Lets them play on until a team has so many tricks, or nobody has a card.
  void PlayOut(int tricksToWin);

  std::array<CardBits, 4> hands{};
  CardBits unplayed;  // all cards that may still be in somebody's hand
  Taken taken;

 private:
  int Choose() const;
  int Lead() const;
  int Follow(CardBits suit) const;
  int PlayVoid() const;
  int Shed(CardBits cards) const;  // the card that a player can most easily do without
  int Feed(CardBits cards) const;  // a card for a trick that the partner wins

  // The cards that the player on turn doesn't hold and that may still come.
  CardBits Others() const { return unplayed & ~hands[turn_]; }
  bool IsCut() const { return best_ / 16 != led_; }
  bool IsLast() const { return laid_ == seats_ - 1; }
  // Whether the trick will probably go to the partner.
  bool IsOurs() const;

  const DeckBits* deck_;
  int seats_, turn_;
  int laid_ = 0;    // how many cards lie in the present trick
  int points_ = 0;  // what they bring
  int led_ = 0;     // the suit that was led
  int best_ = 0;    // the place of the card that holds the trick
  int holder_ = 0;  // who has played that card
};

}  // namespace veloria::rules
