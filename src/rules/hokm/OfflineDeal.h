#pragma once

#include "rules/Shuffle.h"
#include "rules/hokm/Game.h"

namespace veloria::rules::hokm {

// The cards that choose the hakem offline, for DrawHakem. With luck on, the first is an Ace for seat 0.
Cards HakemDeck(bool isLucky, Random& random);

// The deck that deals an order laid out by seat: the hakem's five first.
Cards DeckOf(const DeckOrder& order, int hakem);

// How a map and the player's luck bend a random deal.
struct Favour {
  int rndDef = 1;      // one card in so many of the player's side is kept from being strong
  int rndAi = 1;       // one in so many of seat 3 is kept from being high
  int difficulty = 0;  // how many times a strong card is drawn anew
  bool isLucky = false;
};

// Deals at random, but not blindly: some seats are steered away from high cards, a lucky player towards them, and none
// collects too many trumps. It lives as long as the table, since luck helps only twice.
class OfflineDealer {
 public:
  // The two draws that decided on each card of a seat, kept with saved games.
  struct Draws {
    std::vector<int> rndDefs, rndAis;
  };

  // A deck for Game::Deal.
  Cards FirstCards(int hakem, const Favour& favour, Random& random);
  // Arranges the stock of a game just before its trump is chosen.
  void ArrangeStock(Game& game, Trump trump, const Favour& favour, Random& random);

  const std::array<Draws, 4>& DrawsOfHand() const { return draws_; }

 private:
  Draws& NoteDraws(int seat, const Favour& favour, Random& random);

  std::array<Draws, 4> draws_;
  int tryLuck_ = 0;
};

}  // namespace veloria::rules::hokm
