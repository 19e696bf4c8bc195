#pragma once

#include "games/hokm/rules/Game.h"
#include "games/rules/Shuffle.h"

namespace veloria::rules::hokm {

// A shuffled deck for `DrawHakem`, which decides who is the first hakem. If the person is lucky, the first card is an
// Ace, so that they become hakem.
Cards HakemDeck(bool isLucky, Random& random);

// Converts a deck that is ordered by seats into the order in which its cards are dealt. The first five cards are for
// the hakem.
Cards DeckOf(const DeckOrder& order, int hakem);

// How much an offline game helps or hinders the person who plays against the computer when the cards are dealt. That
// depends on the map and on the person's luck.
struct Favour {
  int rndDef = 1;      // about one in this many cards for the person's team is drawn again if it is strong
  int rndAi = 1;       // about one in this many of the first cards of seat 3 is drawn again if it is high
  int difficulty = 0;  // how many times at most a strong card for the person's team is drawn again
  bool isLucky = false;
};

// Deals the cards of offline games at random, but within limits: some seats seldom get high cards, a lucky person gets
// more of them, and nobody collects too many trumps. Each game keeps one such object from its beginning to its end,
// because it helps a lucky person only twice.
class OfflineDealer {
 public:
  // The random numbers that have decided which cards a seat could get: two numbers for each card. Saved games contain
  // them.
  struct Draws {
    std::vector<int> rndDefs, rndAis;
  };

  // Shuffles a deck for `Game::Deal`.
  Cards FirstCards(int hakem, const Favour& favour, Random& random);
  // Puts the undealt cards into the order in which they will be dealt, once the hakem has chosen the trump. It depends
  // on `favour` who gets strong cards and trumps.
  void ArrangeStock(Game& game, Trump trump, const Favour& favour, Random& random);

  const std::array<Draws, 4>& DrawsOfHand() const { return draws_; }

 private:
  Draws& NoteDraws(int seat, const Favour& favour, Random& random);

  std::array<Draws, 4> draws_;
  int tryLuck_ = 0;
};

}  // namespace veloria::rules::hokm
