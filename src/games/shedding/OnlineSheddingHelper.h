/*
 * Plays a room's game at the shedding table. Join stores a factory that creates the room's game
 * and links it to a helper. Begin, Show and End then bring the room's news to the table, the
 * latter two through routines, while Update offers the player a move when the room's queue is
 * idle. They share game_, which Clear sets to null.
 */
#pragma once

#include "games/online/OnlineTableHelper.h"
#include "games/shedding/SheddingDeeds.h"
#include "games/shedding/SheddingEvents.h"
#include "games/shedding/SheddingTaps.h"
#include "online/shedding/OnlineShedding.h"

namespace veloria {

// Zeviz Izevad or Uno with people, at the same table as at home: shows what the room tells, and sends the player's
// moves.
template <typename Game>
class OnlineSheddingHelper : public OnlineTableHelper, public SheddingScreen<Game> {
 public:
  using Screen = SheddingScreen<Game>;
  using RoomGame = OnlineShedding<Game>;
  using Turn = typename Screen::Turn;
  using Events = typename RoomGame::Events;
  using Move = typename RoomGame::Move;

  // --- What the room tells ---
  void Begin(const typename Screen::Start& start, Turn turn) override {
    SetTable(start.players, start.isGoingOn);
    Table().showsHand = !start.isVisitor;
    isOffered_ = false;
    // Both functions look at game_ only when a tap comes, because Clear may have set it to null by
    // then.
    shedding::ListenToTaps<Game, Move>(
        Table(), [this] { return game_ && !game_->LegalMoves().empty() && !IsChoosing(); },
        [this](const Move& move) { return game_ && game_->Play(move); });
    if (!start.isGoingOn) Table().ShowDeck(rules::deckSize);
  }

  void Show(const Game& game, const Events& events, Turn turn) override {
    if (CountsDeeds()) CountShedding(events);
    showing_ = StartRoutine(ShowAll(game, events, std::move(turn)));
  }

  void End(const TableResult& result, Turn turn) override { showing_ = StartRoutine(Finish(result, std::move(turn))); }

  void Clear() override {
    game_ = nullptr;
    showing_.Stop();
    choosing_.Stop();
    StopTime();
    Table().Clear();
    Table().showsHand = true;
  }

  // Offers the player his move as soon as he has one.
  void Update() override {
    const bool isMine = game_ && !room_->queue.IsBusy() && !game_->LegalMoves().empty();
    // Only a change counts, so the choice is shown and its timer started once per offer. A second
    // move in a row is offered anew only after an Update that found the queue busy or no legal
    // move.
    if (isMine == isOffered_) return;
    isOffered_ = isMine;
    if (isMine) {
      shedding::ShowChoice(Table(), game_->GetGame().table.phase, game_->LegalMoves());
      if (IsChoosing()) choosing_ = StartRoutine(CountLateChoice());
    } else {
      choosing_.Stop();
      Table().EndChoice();
      Table().SetCardsColor();
    }
  }

 protected:
  // Rooms of this class are played at the table of that game.
  template <typename Helper>
  static void Join(Online& online, const char* roomType, models::MapType game) {
    // The caller gets ownership of the game, and the helper keeps a plain pointer. `online` is
    // captured by reference, so it must outlive this entry.
    online.room.tables[roomType] = [&online, game](OnlineRoomManager& room) {
      Helper& helper = TableFor<Helper>(game, online.core, room, online.games);
      auto table = std::make_unique<RoomGame>(room, helper);
      helper.game_ = table.get();
      return table;
    };
  }

 private:
  static constexpr float choiceSeconds = 3;  // a later choice counts as none

  SheddingTableView& Table() const { return static_cast<SheddingTableView&>(View()); }
  bool IsChoosing() const { return game_->GetGame().table.phase != rules::shedding::Phase::Play; }

  // Game and events are taken by value, since the routine goes on after Show has returned and its
  // references may be gone.
  Routine ShowAll(Game game, Events events, Turn turn) {
    using rules::shedding::Phase;
    StopTime();
    // Without events there is nothing to animate, so the state is put on the table at once.
    if (events.empty()) {
      shedding::Restore(Table(), game);
    } else {
      co_await Table().Show(shedding::ToldAll(events), shedding::MomentOf(game.table));
    }
    if (game.table.phase == Phase::Deal || game.table.phase == Phase::Over) {
      Table().ShowTurn({});
    } else {
      Table().ShowTurn(game.table.turn);
      StartTime(game.table.turn, {core_->settings.turnTime});
    }
  }

  // Update stops this routine when the offer ends, so a choice made in time isn't counted as idle.
  Routine CountLateChoice() {
    co_await Seconds(choiceSeconds);
    room_->queue.CountIdleMove();
  }

  Routine Finish(TableResult result, Turn turn) {
    StopTime();
    std::vector<std::vector<int>> hands;
    // The hands are copied before the first wait, so showing them no longer depends on game_.
    for (const auto& hand : game_->GetGame().hands) hands.push_back(IndexesOf(hand));
    co_await Table().CardsUp(std::move(hands));
    co_await EndGame(result, std::move(turn));
  }

  RoomGame* game_ = nullptr;  // lives as long as the room
  bool isOffered_ = false;
  RoutineHandle showing_;
  RoutineHandle choosing_;
};

}  // namespace veloria
