#pragma once

#include "games/online/OnlineTableHelper.h"

namespace veloria {

// What all online card tables share: they are used for rooms of one type, offer the player their moves as soon as there
// are some, and show the end of the game. `RoomGame` is the game as the server reports it, `Screen` is the interface by
// which it informs the table, `Shown` the view.
template <typename RoomGame, typename Screen, typename Shown>
class OnlineCardTableHelper : public OnlineTableHelper, public Screen {
 public:
  using Turn = typename Screen::Turn;

  void End(const TableResult& result, Turn turn) override { showing_ = StartRoutine(EndGame(result, std::move(turn))); }

  void Clear() override {
    game_ = nullptr;
    showing_.Stop();
    StopTime();
    Table().Clear();
  }

  void Update() override {
    const bool isMine = HasMoves() && !room_->queue.IsBusy();
    // Checks the phase of the game, too, since a quick answer of the server may lead from one choice of the player to
    // the next within a frame.
    const int phase = isMine ? static_cast<int>(game_->GetGame().table.phase) : 0;
    if (isMine == isOffered_ && phase == offeredPhase_) return;
    if (isOffered_) Withdraw();
    isOffered_ = isMine;
    offeredPhase_ = phase;
    if (isMine) Offer();
  }

 protected:
  // Registers this table for the server's rooms of one type. For each room a new `Leader` is created, which tells the
  // table what happens.
  template <typename Helper, typename Leader = RoomGame>
  static void Join(Online& online, const char* roomType, models::MapType game) {
    Join<Helper, Leader>(online, online.room, roomType, game);
  }
  // Registers this table for the rooms of another network, such as the match server.
  template <typename Helper, typename Leader, typename Rooms>
  static void Join(Online& online, Rooms& rooms, const char* roomType, models::MapType game) {
    rooms.tables[roomType] = [&online, &rooms, game](OnlineRoomManager&) {
      Helper& helper = TableFor<Helper>(game, online.core, rooms, online.games);
      auto table = std::make_unique<Leader>(rooms, helper);
      static_cast<OnlineCardTableHelper&>(helper).game_ = table.get();
      return table;
    };
  }

  // Lets the player choose one of their moves, or stops them from choosing.
  virtual void Offer() = 0;
  virtual void Withdraw() = 0;

  // Whether the table has still to show moves that were made while the player was away. All of them are shown without
  // animations, except for the last one.
  bool CatchesUp() {
    Shown& view = Table();
    const bool isPast = room_->queue.IsSyncing() && !room_->queue.IsEmpty();
    if (view.isSyncing && !isPast) view.EndSyncing();
    view.isSyncing = isPast;
    return isPast;
  }

  Shown& Table() const { return GetObject().template Get<Shown>(); }
  bool HasMoves() const { return game_ && !game_->LegalMoves().empty(); }

  RoomGame* game_ = nullptr;  // the game's online state; it exists as long as the room
  bool isOffered_ = false;
  int offeredPhase_ = 0;
  RoutineHandle showing_;
};

}  // namespace veloria
