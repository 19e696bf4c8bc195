/*
 * Translates suits and colors through two tables of pairs, searched by the first member on the way
 * to a record and by the second on the way back. A recorded value without a pair gives nothing.
 */
#include "games/records/Symbols.h"

namespace veloria::records {

using models::KhalType;
using models::UnoColorType;
using rules::Trump;
using rules::uno::Color;

namespace {

constexpr std::pair<Trump, KhalType> trumps[] = {
    {Trump::Del, KhalType::Del},       {Trump::Pik, KhalType::Pik},       {Trump::Gishniz, KhalType::Gishniz},
    {Trump::Khesht, KhalType::Khesht}, {Trump::Saras, KhalType::Saras},   {Trump::Naras, KhalType::Naras},
    {Trump::ANaras, KhalType::ANaras}, {Trump::ASaras, KhalType::ASaras},
};

constexpr std::pair<Color, UnoColorType> colors[] = {
    {Color::Yellow, UnoColorType::Yellow}, {Color::Red, UnoColorType::Red},     {Color::Green, UnoColorType::Green},
    {Color::Blue, UnoColorType::Blue},     {Color::Black, UnoColorType::Black},
};

template <typename Pairs, typename Record>
auto Find(const Pairs& pairs, Record record) {
  const auto found = std::ranges::find(pairs, record, &std::ranges::range_value_t<Pairs>::second);
  return found == std::end(pairs) ? std::nullopt : std::optional(found->first);
}

}  // namespace

// The result of the search is used unchecked, so each Trump needs a row in the table.
KhalType KhalOf(Trump trump) { return std::ranges::find(trumps, trump, &std::pair<Trump, KhalType>::first)->second; }
// The cast needs the four suits to have the same numbers in Suit and in Trump.
KhalType KhalOf(rules::Suit suit) { return KhalOf(static_cast<Trump>(suit)); }

std::optional<Trump> TrumpOf(KhalType khal) { return Find(trumps, khal); }

std::optional<rules::Suit> SuitOf(KhalType khal) {
  const std::optional<Trump> trump = TrumpOf(khal);
  // The suits come before Saras in Trump; from there on, a value names no single suit.
  if (!trump || *trump >= Trump::Saras) return std::nullopt;
  return static_cast<rules::Suit>(*trump);
}

UnoColorType ColorTypeOf(Color color) {
  return std::ranges::find(colors, color, &std::pair<Color, UnoColorType>::first)->second;
}

std::optional<Color> ColorOf(UnoColorType color) { return Find(colors, color); }

// No table is used here: the cast needs both enums to number the stones alike.
models::StoneType StoneTypeOf(rules::fourstones::Stone stone) { return static_cast<models::StoneType>(stone); }

}  // namespace veloria::records
