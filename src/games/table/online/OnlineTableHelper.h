#pragma once

#include <optional>
#include <vector>

#include "games/maps/OnlineDoor.h"
#include "games/online/entry/Online.h"
#include "games/table/OnlineResult.h"
#include "games/table/TableView.h"

namespace veloria {

// The common base class for the tables of all online games. It seats the players, shows the entry fee, counts down the
// time for each turn, and shows the result at the end. Each game derives its own class, which is a component of the
// same object as the table's view.
class OnlineTableHelper : public Component {
 protected:
  // Finds the table on which a game is played. If it doesn't exist yet, it is created.
  static Object& TableOf(models::MapType game);
  // Finds the table for a game and prepares it for online play. `core`, `room` and `games` must exist as long as there
  // are online rooms.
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
  // Whether the player's moves count for challenges and achievements. They don't for spectators, nor while earlier
  // moves are shown again after a reconnection.
  bool CountsDeeds() const { return !room_->IsVisitor() && !room_->IsRepeating(); }
  // Starts the countdown for the player on this seat. `seconds` has the normal time for a turn, and then the reserves;
  // for each of them the ring around the player's picture empties once.
  void StartTime(int seat, std::vector<int> seconds);
  void StopTime();
  // Shows the result until the player continues, then returns to the menu.
  Routine EndGame(TableResult result, ActionPipe::Turn turn);

  const OnlineCoreManager* core_ = nullptr;
  OnlineRoomManager* room_ = nullptr;
  const OnlineGameManager* games_ = nullptr;

 private:
  Routine RunTime(int seat, std::vector<int> seconds);
  // Gives the player the prize of a finished game immediately, although the table may still be showing the last moves.
  void Settle(const RoomView& room, const TableResult& result);
  // The room that may follow this one, if a player has made it.
  NextRoom FindNext(const RoomView& room) const;

  models::MapType table_ = models::MapType::None;  // the game that is played at this table
  std::unique_ptr<OnlineResult> ended_;            // the player's result and prize after the game; null for spectators
  NextRoom next_;
  RoutineHandle time_;
};

}  // namespace veloria
