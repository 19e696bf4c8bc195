/*
 * Gives the shared shedding table its standard deck, and tells it the suit and the symbol of a
 * card from its index. A 7 yields "draw" with a penalty of 2, an 8 yields "again".
 */
#include "games/sevendevils/table/SevenDevilsTableView.h"

#include "games/rules/Card.h"

namespace veloria {

VELORIA_COMPONENT(SevenDevilsTableView)

void SevenDevilsTableView::Clear() {
  SheddingTableView::Clear();
  deck = StandardDeck();
  // The marks come from the deck, so it must be set first.
  deck.MarkSuits(*hokmChoice);
}

int SevenDevilsTableView::SuitOf(int card) const { return static_cast<int>(rules::Card::At(card).suit); }

SheddingTableView::Sign SevenDevilsTableView::SignOf(int card) const {
  const int value = rules::Card::At(card).value;
  if (value == 7) return {"draw", 2};
  return {value == 8 ? "again" : nullptr};
}

Picture SevenDevilsTableView::SuitPicture(int suit) const {
  return suit < 0 || suit >= rules::suitCount ? Picture() : deck.SuitMark(suit);
}

}  // namespace veloria
