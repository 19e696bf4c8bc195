/*
 * Copies the texts of the menu's counters to a page and decides which gains land there. While
 * `gift` isn't 0, `Awaits` accepts a gain only if `amounts` still holds its currency and value,
 * and `Take` removes that entry once the gain has landed.
 */
#include "ui/menu/PageCounters.h"

#include <algorithm>

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "ui/menu/MenuCounters.h"

namespace veloria {

VELORIA_COMPONENT(PageCounters)

namespace {

// Writes the value as plain digits, so 1500 matches only an amount whose text is "1500".
PageCounters::Amount AmountOf(const Economy::Gain& gain) { return {gain.currency, std::to_string(gain.value)}; }

}  // namespace

void PageCounters::Describe(Type& type) { VELORIA_OPTIONAL_FIELDS(PageCounters, coin, ticket, lucky); }

bool PageCounters::Awaits(const Economy::Gain& gain) const {
  return gift == 0 || std::ranges::find(amounts, AmountOf(gain)) != amounts.end();
}

void PageCounters::Take(const Economy::Gain& gain) {
  const auto told = std::ranges::find(amounts, AmountOf(gain));
  // Removes a single entry, so if a gift holds the same amount twice, both can land.
  if (told != amounts.end()) amounts.erase(told);
}

void PageCounters::LateUpdate() {
  const MenuCounters& menu = *MenuCounters::instance;
  if (coin) coin->text = menu.coin->text;
  if (ticket) ticket->text = menu.ticket->text;
  if (lucky) lucky->text = menu.lucky.front()->text;
}

}  // namespace veloria
