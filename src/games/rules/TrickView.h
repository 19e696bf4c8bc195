#pragma once

#include "games/rules/TrickTable.h"

namespace veloria::rules {

// All that one player of a trick game knows. Computer players who think ahead get this and never the game, so they
// can't look into hidden cards.
struct TrickView {
  // The table may also list cards that players put away before the play began, as it does at Shelem. The view keeps
  // them from everybody but the player who has put them away.
  TrickView(const TrickTable& table, int seat, const Cards& hand);

  // The cards that this player hasn't seen yet.
  Cards Unseen() const;
  // Which suits a player has run out of, because they once didn't follow them.
  std::array<bool, suitCount> VoidsOf(int player) const;
  // Whether an opponent who plays after this player is known to have run out of a suit, and may play a trump on it.
  bool MayBeCut(Suit suit) const;
  // Whether a card is an Ace that wins the trick in its suit: it is no trump, and won't be cut as far as is known.
  bool IsSafeAce(Card card) const;
  // How many cards a player still holds.
  int HandSize(int player) const;

  TrickTable table;
  int seat;
  Cards hand;
  Cards putAway;  // what this player has put away
};

}  // namespace veloria::rules
