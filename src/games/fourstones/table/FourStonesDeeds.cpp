/*
 * Goes through the events of a move and counts, for team 0 only, each sweep and each captured card
 * of the four kinds that have a counter.
 */
#include "games/fourstones/table/FourStonesDeeds.h"

#include "games/fourstones/rules/Capture.h"
#include "games/progression/Deeds.h"

namespace veloria {

using namespace rules::fourstones;

namespace {

void CountCard(rules::Card card) {
  switch (KindOf(card)) {
    case Kind::A:
      return Deeds::Count("a_stone");
    case Kind::Jack:
      return Deeds::Count("j_stone");
    case Kind::Two:
      return Deeds::Count("collect_two_stone");
    case Kind::Ten:
      return Deeds::Count("collect_ten_stone");
    default:
      return;
  }
}

}  // namespace

void CountFourStones(const Events& events) {
  for (const auto& event : events) {
    if (const auto* soor = std::get_if<Soor>(&event); soor && rules::TeamOf(soor->seat) == 0) Deeds::Count("soor");
    const auto* taken = std::get_if<CardsTaken>(&event);
    // Sweeps have to be checked before this line, because it skips every event that isn't a
    // capture by team 0.
    if (!taken || rules::TeamOf(taken->seat) != 0) continue;
    for (const rules::Card card : taken->cards) CountCard(card);
  }
}

}  // namespace veloria
