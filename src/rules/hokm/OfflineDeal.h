#pragma once

#include "rules/Shuffle.h"
#include "rules/hokm/Game.h"

namespace veloria::rules::hokm {

// The open cards that decide who is hakem in an offline game, for `DrawHakem`. If the player is lucky, the first card
// is an Ace for seat 0.
Cards HakemDeck(bool isLucky, Random& random);

// Puts a deck order, which is laid out by seat, into the order in which cards are dealt: the hakem's first five cards
// come first.
Cards DeckOf(const DeckOrder& order, int hakem);

// How a map and the player's luck influence a random deal.
struct Favour {
  int rndDef = 1;      // one in this many cards of the player's team is kept from being strong
  int rndAi = 1;       // one in this many cards of seat 3 is kept from being high
  int difficulty = 0;  // how many times a strong card is replaced by another one
  bool isLucky = false;
};

// Deals the cards of offline games at random, but within limits: some seats seldom get high cards, a lucky player gets
// more of them, and nobody collects too many trumps. Each table keeps one dealer for the whole game, because a lucky
// player is helped only twice.
class OfflineDealer {
 public:
  // The two random numbers that decided on each card of a seat. Saved games keep them.
  struct Draws {
    std::vector<int> rndDefs, rndAis;
  };

  // Shuffles a deck for `Game::Deal`.
  Cards FirstCards(int hakem, const Favour& favour, Random& random);
  // Arranges the remaining cards of a game just before its trump is chosen.
  void ArrangeStock(Game& game, Trump trump, const Favour& favour, Random& random);

  const std::array<Draws, 4>& DrawsOfHand() const { return draws_; }

 private:
  Draws& NoteDraws(int seat, const Favour& favour, Random& random);

  std::array<Draws, 4> draws_;
  int tryLuck_ = 0;
};

}  // namespace veloria::rules::hokm
