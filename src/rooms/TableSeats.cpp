#include "rooms/TableSeats.h"

#include "engine/platform/Preferences.h"
#include "games/table/Player.h"
#include "games/table/TableView.h"
#include "seats/BasePlayer.h"
#include "ui/UIManager.h"

namespace veloria {

BasePlayer* TableSeats::Find(const std::string& playerId) {
  const Ref<Object>& table = UIManager::instance->table;
  const TableView* const view = table ? table->Find<TableView>() : nullptr;
  if (!view) return nullptr;
  for (const int seat : view->Seats()) {
    const Player& player = view->Seat(seat);
    if (player.id == playerId) return player.basePlayer.Get();
  }
  return nullptr;
}

std::string TableSeats::OwnId() { return Preferences::GetString("client_id"); }

}  // namespace veloria
