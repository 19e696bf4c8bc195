#pragma once

#include "games/sevendevils/rules/Game.h"
#include "games/shedding/table/SheddingTableView.h"
#include "games/uno/rules/Game.h"

// The card games Zeviz Izevad and Uno have different cards, but share one class that draws their tables. These
// functions convert the events of both games to a common form for that class.
namespace veloria::shedding {

constexpr int SuitOf(rules::Card card) { return static_cast<int>(card.suit); }
constexpr int SuitOf(rules::uno::Card card) { return static_cast<int>(card.color); }

template <typename Card>
rules::shedding::CardsDealt<int> ToCommonEvent(const rules::shedding::CardsDealt<Card>& event) {
  return {event.seat, IndexesOf(event.cards)};
}
template <typename Card>
rules::shedding::CardsTaken<int> ToCommonEvent(const rules::shedding::CardsTaken<Card>& event) {
  return {event.seat, IndexesOf(event.cards)};
}
template <typename Card>
rules::shedding::CardPlayed<int> ToCommonEvent(const rules::shedding::CardPlayed<Card>& event) {
  return {event.seat, event.card.Index()};
}
template <typename Card>
rules::shedding::FirstCardLaid<int> ToCommonEvent(const rules::shedding::FirstCardLaid<Card>& event) {
  return {event.card.Index()};
}
inline SheddingTableView::SuitNamed ToCommonEvent(const rules::sevendevils::HokmChosen& event) {
  return {event.seat, static_cast<int>(event.suit)};
}
inline SheddingTableView::SuitNamed ToCommonEvent(const rules::uno::ColorChosen& event) {
  return {event.seat, static_cast<int>(event.color)};
}
inline auto ToCommonEvent(rules::shedding::PileRenewed event) { return event; }
inline auto ToCommonEvent(rules::shedding::DirectionChanged event) { return event; }
inline auto ToCommonEvent(rules::shedding::SeatSkipped event) { return event; }
inline auto ToCommonEvent(rules::shedding::GameOver event) { return event; }

// Converts all events of a move to the form that the common table of Zeviz Izevad and Uno can show.
template <typename Event>
SheddingTableView::Events ToCommonEvents(const std::vector<Event>& events) {
  SheddingTableView::Events told;
  for (const Event& event : events) {
    std::visit([&](const auto& known) { told.push_back(ToCommonEvent(known)); }, event);
  }
  return told;
}

template <typename Game>
SheddingTableView::Moment MomentOf(const Game& game) {
  const auto& table = game.table;
  SheddingTableView::Moment moment{table.phase, table.turn, table.direction, SuitOf(table.toMatch)};
  if constexpr (requires { game.owed; }) {
    if (game.owed || game.penalty > 0) {
      moment.debtor = game.owed ? game.owed->seat : table.turn;
      moment.penalty = static_cast<int>(game.owed ? game.owed->count : game.penalty);
    }
  }
  return moment;
}

// Shows a running game on the table at once, without animations.
template <typename Game>
void Restore(SheddingTableView& view, const Game& game) {
  std::vector<std::vector<int>> hands;
  for (int seat = 0; seat < game.table.seats; ++seat) {
    hands.push_back(IndexesOf(game.hands[static_cast<std::size_t>(seat)]));
  }
  view.Restore(hands, IndexesOf(game.table.played), MomentOf(game));
}

}  // namespace veloria::shedding
