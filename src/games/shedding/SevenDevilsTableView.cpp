/*
 * Supplies the shared shedding table with the standard deck and with the suit, symbol and suit
 * picture that belong to a number.
 */
#include "games/shedding/SevenDevilsTableView.h"

#include "rules/Card.h"

namespace veloria {

VELORIA_COMPONENT(SevenDevilsTableView)

void SevenDevilsTableView::Clear() {
  SheddingTableView::Clear();
  deck = StandardDeck();
}

int SevenDevilsTableView::SuitOf(int card) const { return static_cast<int>(rules::Card::At(card).suit); }

SheddingTableView::Sign SevenDevilsTableView::SignOf(int card) const {
  const int value = rules::Card::At(card).value;
  if (value == 7) return {"draw", 2};
  return {value == 8 ? "again" : nullptr};
}

Picture SevenDevilsTableView::SuitPicture(int suit) const {
  using models::KhalType;
  // The suit's number is the index here, so the order must match rules::Suit: 0 gives Del, 3 gives
  // Khesht.
  static constexpr std::array marks = {KhalType::Del, KhalType::Pik, KhalType::Gishniz, KhalType::Khesht};
  if (suit < 0 || suit >= rules::suitCount) return {};
  return deck.Khal(marks[static_cast<std::size_t>(suit)]);
}

}  // namespace veloria
