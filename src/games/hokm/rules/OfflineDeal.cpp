/*
 * Prepares decks whose order decides what each seat gets. The dealer first arranges the twenty
 * cards that are dealt before the trump is named, then the other 32 once it is known. For each
 * card it notes two random numbers, decides by them and the seat which cards to refuse, and draws
 * from a pile until one is accepted. The numbers of both steps collect in draws_ until the next
 * hand, whereas tryLuck_ runs on through the game.
 */
#include "games/hokm/rules/OfflineDeal.h"

namespace veloria::rules::hokm {
namespace {

bool IsHigh(Card card) { return card.value == ace || card.value == king || card.value == jack; }
bool IsStrong(Card card) { return IsHigh(card) || card.value == 10; }

// A pile from which cards are drawn at random. If `refuse(card, redraws)` returns true, the card goes back into the
// pile and another one is drawn. `redraws` tells how often that has happened already.
class Pile {
 public:
  Pile(Cards cards, Random& random) : cards_(std::move(cards)), random_(random) {}

  template <typename Refuse>
  Card Draw(Refuse refuse) {
    // A refused card never leaves the pile, so it can come up again. The pile must hold a card
    // that `refuse` accepts in the end, or the loop doesn't stop.
    int at = Pick();
    for (int redraws = 0; refuse(cards_[at], redraws); ++redraws) at = Pick();
    const Card card = cards_[at];
    cards_.erase(cards_.begin() + at);
    return card;
  }

  const Cards& Left() const { return cards_; }

 private:
  int Pick() { return random_.Range(0, static_cast<int>(cards_.size())); }

  Cards cards_;
  Random& random_;
};

}  // namespace

Cards HakemDeck(bool isLucky, Random& random) {
  Cards deck = ShuffledDeck(random);
  if (isLucky) std::iter_swap(deck.begin(), std::ranges::find(deck, Card{Suit::Del, ace}));
  return deck;
}

Cards DeckOf(const DeckOrder& order, int hakem) {
  Cards deck;
  int start = 0;
  for (int count : {5, 4, 4}) {
    // Each round lists its cards from seat 0 on, but dealing starts at the hakem. With hakem 2,
    // the round of five begins at index 10 and returns to index 0 after ten cards.
    for (int i = 0; i < 4 * count; ++i) deck.push_back(Card::At(order.at(start + (hakem * count + i) % (4 * count))));
    start += 4 * count;
  }
  return deck;
}

OfflineDealer::Draws& OfflineDealer::NoteDraws(int seat, const Favour& favour, Random& random) {
  Draws& draws = draws_[seat];
  draws.rndDefs.push_back(random.Range(0, favour.rndDef));
  draws.rndAis.push_back(random.Range(0, favour.rndAi));
  return draws;
}

Cards OfflineDealer::FirstCards(int hakem, const Favour& favour, Random& random) {
  draws_ = {};
  Pile pile(ShuffledDeck(random), random);
  Cards deck;
  for (int i = 0; i < 20; ++i) {
    const int seat = (hakem + i / 5) % 4;
    const Draws& draws = NoteDraws(seat, favour, random);
    const bool ownSide = seat == 0 || seat == 2;
    const bool lucky = ownSide && favour.isLucky && tryLuck_ < 2;
    if (lucky) ++tryLuck_;
    const bool keptWeak = seat == 2 && !favour.isLucky && draws.rndDefs.back() == 0;
    const bool keptLow = seat == 1 || (seat == 3 && draws.rndAis.back() == 0);

    deck.push_back(pile.Draw([&](Card card, int redraws) {
      if (lucky) return card.value < jack;
      if (keptWeak) return IsStrong(card) && redraws < favour.difficulty;
      // Aces, kings and jacks are refused without limit. The loop still ends, because twenty draws
      // can't use up the 36 cards that are queens or from 2 to 9.
      if (keptLow) return IsHigh(card) || (card.value == 10 && redraws < 5);
      return false;
    }));
  }
  deck.insert(deck.end(), pile.Left().begin(), pile.Left().end());
  return deck;
}

void OfflineDealer::ArrangeStock(Game& game, Trump trump, const Favour& favour, Random& random) {
  Pile pile(std::move(game.stock), random);
  std::array<int, 4> trumps{};
  for (int seat = 0; seat < 4; ++seat) {
    trumps[seat] = static_cast<int>(std::ranges::count_if(game.hands[seat], [&](Card c) { return IsTrump(c, trump); }));
  }

  game.stock.clear();
  for (int i = 0; i < 32; ++i) {
    const int seat = (game.table.hakem + i / 4) % 4;
    const Draws& draws = NoteDraws(seat, favour, random);
    const bool luckySeat = seat == 0 && favour.isLucky;
    // The limit is drawn anew for each card and is 4, 5 or 6. A seat with four trumps is therefore
    // never full, and one with seven always is, unless it is the lucky seat.
    const bool full = !luckySeat && trumps[seat] > random.Range(4, 7);
    const bool keptWeak = seat == 0 && !favour.isLucky && draws.rndDefs.back() == 0;

    const Card card = pile.Draw([&](Card card, int redraws) {
      return (full && IsTrump(card, trump) && redraws < 5) ||
             (keptWeak && IsStrong(card) && redraws < favour.difficulty);
    });
    trumps[seat] += IsTrump(card, trump);
    game.stock.push_back(card);
  }
}

}  // namespace veloria::rules::hokm
