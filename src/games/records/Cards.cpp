/*
 * Turns cards of the game rules into the card models of the records: suit, colour or stone is
 * translated, the value is copied, and the index is narrowed to a byte, so it must stay within 0
 * to 255.
 */
#include "games/records/Cards.h"

#include "games/records/Symbols.h"

namespace veloria::records {

using models::UnoSpecialCardType;

namespace {

UnoSpecialCardType SpecialTypeOf(rules::uno::Card card) {
  // Only the value decides, not the colour. Values not listed here give `None`.
  switch (card.value) {
    case rules::uno::switchTurn:
      return UnoSpecialCardType::ChangeDirection;
    case rules::uno::plusTwo:
      return UnoSpecialCardType::TakeTwoCard;
    case rules::uno::ban:
      return UnoSpecialCardType::Block;
    case rules::uno::changeColor:
      return UnoSpecialCardType::ChangeColor;
    case rules::uno::plusFour:
      return UnoSpecialCardType::TakeFourCardAndChangeColor;
    default:
      return UnoSpecialCardType::None;
  }
}

}  // namespace

models::HokmCardData ToRecord(rules::Card card) {
  return {.khal = KhalOf(card.suit), .value = card.value, .index = static_cast<std::uint8_t>(card.Index())};
}

models::UnoCardData ToRecord(rules::uno::Card card) {
  return {.colorType = ColorTypeOf(card.color),
          .specialCardType = SpecialTypeOf(card),
          .value = card.value,
          .index = static_cast<std::uint8_t>(card.Index())};
}

models::FourStoneCard ToStoneRecord(rules::Card card) {
  // The kind is cast by number, not translated by name as for Uno, so both enums must keep the
  // same order.
  return {.stoneType = StoneTypeOf(rules::fourstones::StoneOf(card)),
          .specialCardType = static_cast<models::FourStoneSpecialCardType>(rules::fourstones::KindOf(card)),
          .value = card.value,
          .index = static_cast<std::uint8_t>(card.Index())};
}

}  // namespace veloria::records
