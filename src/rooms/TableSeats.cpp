/*
 * Answers questions about the open table for code that doesn't know which game is played there. No
 * state is kept: each call looks the table up again through UIManager, so it also works before a
 * table opens and after it closes. Every method has its own answer for the case without a table.
 */
#include "rooms/TableSeats.h"

#include "base/Words.h"
#include "engine/animation/Animation.h"
#include "games/table/Player.h"
#include "games/table/TableView.h"
#include "ui/UIManager.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

namespace {

TableView* OpenTable() {
  const Ref<Object>& table = UIManager::instance->table;
  return table ? table->Find<TableView>() : nullptr;
}

}  // namespace

// Can also return null for a player who is seated, if their seat has no BasePlayer yet.
BasePlayer* TableSeats::Find(const std::string& playerId) {
  const TableView* const view = OpenTable();
  if (!view) return nullptr;
  for (const int seat : view->Seats()) {
    const Player& player = view->Seat(seat);
    if (player.id == playerId) return player.basePlayer.Get();
  }
  return nullptr;
}

std::vector<BasePlayer*> TableSeats::All() {
  std::vector<BasePlayer*> players;
  const TableView* const view = OpenTable();
  if (!view) return players;
  for (const int seat : view->Seats()) {
    const Player& player = view->Seat(seat);
    // Skips seats without a player or without a BasePlayer, so the result holds no null pointers.
    if (!player.id.empty() && player.basePlayer) players.push_back(player.basePlayer.Get());
  }
  return players;
}

bool TableSeats::AreClose() {
  constexpr std::size_t mostWithRoom = 4;
  const TableView* const view = OpenTable();
  // Four seats still count as roomy, five or more as close.
  return view && view->Seats().size() > mostWithRoom;
}

void TableSeats::ShowNews(const Words& news) {
  if (TableView* const view = OpenTable()) view->ShowTableNews(news);
}

bool TableSeats::IsBusy() {
  const TableView* const view = OpenTable();
  // Without a table the answer is true, so that callers hold their message back.
  return !view || view->tableNews->GetObject().IsActive() || view->IsChoiceOpen();
}

void TableSeats::DisableHokmUI() {
  if (TableView* const view = OpenTable()) view->DisableHokmUI();
}

bool TableSeats::IsCovered() {
  const TableView* const view = OpenTable();
  return !view || !view->IsShown() || view->IsCovered();
}

bool TableSeats::IsSilent() {
  const TableView* const view = OpenTable();
  return view && view->isSilent;
}

}  // namespace veloria
