#pragma once

#include "games/table/online/OnlineTableHelper.h"

namespace veloria {

// The common base class of all online card tables. It lets the player choose a move when it is their turn, and shows
// the end of the game. `RoomGame` is the state of the game as the server reports it. `Screen` has the functions by
// which `RoomGame` informs the table. `Shown` is the class that draws the table.
template <typename RoomGame, typename Screen, typename Shown>
class OnlineCardTableHelper : public OnlineTableHelper, public Screen {
 public:
  using Turn = typename Screen::Turn;

  // Makes all online rooms of this type use this table. Each new room gets an object of the class `Leader`, which tells
  // the table what happens in the game.
  template <typename Helper, typename Leader = RoomGame>
  static void Join(Online& online, const char* roomType, models::MapType game) {
    Join<Helper, Leader>(online, online.room, roomType, game);
  }
  // Makes all rooms of this type on another server, such as the match server, use this table.
  template <typename Helper, typename Leader, typename Rooms>
  static void Join(Online& online, Rooms& rooms, const char* roomType, models::MapType game) {
    rooms.tables[roomType] = [&online, &rooms, game](OnlineRoomManager&) {
      Helper& helper = TableFor<Helper>(game, online.core, rooms, online.games);
      auto table = std::make_unique<Leader>(rooms, helper);
      static_cast<OnlineCardTableHelper&>(helper).game_ = table.get();
      return table;
    };
  }

  void ShowNewcomers(const std::vector<models::RoomOnlinePlayer>& players) override { Table().ShowNewcomers(players); }

  void End(const TableResult& result, Turn turn) override { showing_ = StartRoutine(EndGame(result, std::move(turn))); }

  void Clear() override {
    game_ = nullptr;
    showing_.Stop();
    StopTime();
    Table().Clear();
  }

  void Update() override {
    const bool isMine = HasMoves() && !room_->queue.IsBusy();
    // If the server answers quickly, the player may have to make two different choices directly one after the other,
    // such as first a trump and then a card. The phase of the game shows that the second choice is a new one.
    const int phase = isMine ? static_cast<int>(game_->GetGame().table.phase) : 0;
    if (isMine == isOffered_ && phase == offeredPhase_) return;
    if (isOffered_) Withdraw();
    isOffered_ = isMine;
    offeredPhase_ = phase;
    if (isMine) Offer();
  }

 protected:
  // Lets the player choose one of their moves, or stops them from choosing.
  virtual void Offer() = 0;
  virtual void Withdraw() = 0;

  // Notes whether the table still has to show moves that were made while the player was disconnected, and returns it.
  // Only the last of them is shown with animations.
  bool UpdateSyncing() {
    Shown& view = Table();
    const bool isPast = room_->queue.IsSyncing() && !room_->queue.IsEmpty();
    if (view.isSyncing && !isPast) view.EndSyncing();
    view.isSyncing = isPast;
    return isPast;
  }

  Shown& Table() const { return GetObject().template Get<Shown>(); }
  bool HasMoves() const { return game_ && !game_->LegalMoves().empty(); }

  RoomGame* game_ = nullptr;  // the state of the online game, which is deleted together with its room
  bool isOffered_ = false;
  int offeredPhase_ = 0;
  RoutineHandle showing_;
};

}  // namespace veloria
