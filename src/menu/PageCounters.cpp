/*
 * Mirrors the menu's counters on another page and decides which gains land there. Each frame it
 * copies the texts of the labels, not the balances, so `MenuCounters::instance` must be set by
 * then.
 */
#include "menu/PageCounters.h"

#include <algorithm>

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "menu/MenuCounters.h"

namespace veloria {

VELORIA_COMPONENT(PageCounters)

void PageCounters::Describe(Type& type) { VELORIA_OPTIONAL_FIELDS(PageCounters, coin, ticket, lucky); }

bool PageCounters::Takes(const Economy::Gain& gain) {
  if (gift == 0) return true;
  // Values are compared as text, so a gain of 50 needs an entry "50". Just one entry is erased, so
  // two equal amounts can land once each.
  const auto told = std::ranges::find(amounts, Amount{gain.currency, std::to_string(gain.value)});
  if (told == amounts.end()) return false;
  amounts.erase(told);
  return true;
}

void PageCounters::LateUpdate() {
  const MenuCounters& menu = *MenuCounters::instance;
  if (coin) coin->text = menu.coin->text;
  if (ticket) ticket->text = menu.ticket->text;
  if (lucky) lucky->text = menu.lucky.front()->text;
}

}  // namespace veloria
