#include "games/table/cards/CardDeeds.h"

#include "games/progression/Deeds.h"

namespace veloria {

namespace {

// Finds the trick to which the last played card belongs. If that card has completed the trick, the trick is no longer
// on the table, and is taken from the list of all played cards.
rules::Trick LastTrick(const rules::TrickTable& table) {
  if (!table.trick.empty()) return table.trick;
  const std::size_t count = std::min(table.played.size(), static_cast<std::size_t>(table.seats));
  return {table.played.end() - static_cast<std::ptrdiff_t>(count), table.played.end()};
}

bool CutsAnAce(const rules::Trick& trick) {
  return std::ranges::any_of(trick, [&](const rules::Play& play) {
    return play.seat % 2 == 1 && play.card == rules::Card{trick.front().card.suit, rules::ace};
  });
}

}  // namespace

void CountCard(const rules::TrickTable& table, const rules::CardPlayed& played) {
  if (played.seat != 0) return;
  Deeds::Count("play_" + std::to_string(played.card.value));
  if (played.kind != rules::PlayKind::Cut) return;
  if (played.holdsTrick) Deeds::Count("break");
  if (CutsAnAce(LastTrick(table))) Deeds::Count("break_a");
}

}  // namespace veloria
