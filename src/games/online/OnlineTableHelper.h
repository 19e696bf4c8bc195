#pragma once

#include <optional>
#include <vector>

#include "games/table/OnlineResult.h"
#include "games/table/TableView.h"
#include "maps/OnlineDoor.h"
#include "online/entry/Online.h"

namespace veloria {

// What every online table does beside its game: it seats the players, says what is played for, lets the time of the
// player on turn run, and ends with the result. Each game's helper derives from this class, is the `TableScreen` of its
// game, and lies beside the table's view.
class OnlineTableHelper : public Component {
 protected:
  // Finds the table for a game, which is built when it is first wanted.
  static Object& TableOf(models::MapType game);
  // Finds the table for a game and puts this helper on it. The parts of online play, to which the helper refers, exist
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

  // Brings the table to the front with these people, by seat; the local player has seat 0.
  void SetTable(const std::vector<models::RoomOnlinePlayer>& players);
  // Whether challenges and achievements count what is shown now: not for spectators, and not when the table repeats
  // what was shown before.
  bool CountsDeeds() const { return !room_->IsVisitor() && !room_->IsRepeating(); }
  // Starts the countdown for the player on this seat: their ring empties once for each of these times.
  void StartTime(int seat, std::vector<int> seconds);
  void StopTime();
  // Shows the result until the player goes on, then leaves for the menu.
  Routine EndGame(TableResult result, ActionPipe::Turn turn);

  const OnlineCoreManager* core_ = nullptr;
  OnlineRoomManager* room_ = nullptr;
  const OnlineGameManager* games_ = nullptr;

 private:
  Routine RunTime(int seat, std::vector<int> seconds);
  // Pays the player for a finished game at once, since the table may take a while until it shows the result.
  void Settle(const RoomView& room, const TableResult& result);

  models::MapType table_ = models::MapType::None;  // the game whose table this is
  std::unique_ptr<OnlineResult> ended_;            // none for spectators
  std::optional<OwnRoom> made_;                    // the table that the player has made, if it is one
  RoutineHandle time_;
};

}  // namespace veloria
