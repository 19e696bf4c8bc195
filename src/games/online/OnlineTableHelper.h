#pragma once

#include <optional>
#include <vector>

#include "games/table/OnlineResult.h"
#include "games/table/TableView.h"
#include "maps/OnlineDoor.h"
#include "online/entry/Online.h"

namespace veloria {

// What every online table does apart from the game's rules: it seats the players, shows the entry fee, counts down the
// turn time, and shows the result at the end. Each game's helper derives from this class, is the `TableScreen` of its
// game, and is on the same object as the table's view.
class OnlineTableHelper : public Component {
 protected:
  // Finds the table for a game; the table is created when it is first needed.
  static Object& TableOf(models::MapType game);
  // Finds the table for a game and adds this helper to it. The parts of online play to which the helper refers exist
  // longer than any room.
  template <typename Helper>
  static Helper& TableFor(models::MapType game, const OnlineCoreManager& core, OnlineRoomManager& room,
                          const OnlineGameManager& games) {
    Helper& helper = TableOf(game).Get<Helper>();
    helper.table_ = game;
    helper.core_ = &core;
    helper.room_ = &room;
    helper.games_ = &games;
    room.onGameEnded = [&helper](const RoomView& view, const TableResult& result) { helper.Settle(view, result); };
    return helper;
  }

  TableView& View() const { return GetObject().Get<TableView>(); }

  // Shows the table with these players, listed by seat; the local player has seat 0.
  void SetTable(const std::vector<models::RoomOnlinePlayer>& players);
  // Whether the moves that are shown now count for challenges and achievements: not for spectators, and not when the
  // table repeats earlier moves.
  bool CountsDeeds() const { return !room_->IsVisitor() && !room_->IsRepeating(); }
  // Starts the countdown for the player on this seat: the ring around their picture empties once for each of these
  // times.
  void StartTime(int seat, std::vector<int> seconds);
  void StopTime();
  // Shows the result until the player continues, then returns to the menu.
  Routine EndGame(TableResult result, ActionPipe::Turn turn);

  const OnlineCoreManager* core_ = nullptr;
  OnlineRoomManager* room_ = nullptr;
  const OnlineGameManager* games_ = nullptr;

 private:
  Routine RunTime(int seat, std::vector<int> seconds);
  // Pays the player for a finished game at once, since the table may still be showing the last moves before the result.
  void Settle(const RoomView& room, const TableResult& result);

  models::MapType table_ = models::MapType::None;  // the game that is played at this table
  std::unique_ptr<OnlineResult> ended_;            // the result of the game for the player; empty for spectators
  std::optional<OwnRoom> made_;                    // the settings of the table, if the player has created it
  RoutineHandle time_;
};

}  // namespace veloria
