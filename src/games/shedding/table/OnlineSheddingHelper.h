#pragma once

#include "games/shedding/online/OnlineShedding.h"
#include "games/shedding/table/SheddingDeeds.h"
#include "games/shedding/table/SheddingEvents.h"
#include "games/shedding/table/SheddingTaps.h"
#include "games/table/online/OnlineCardTableHelper.h"

namespace veloria {

// Online Zeviz Izevad or Uno, at the same table as the offline game: shows what the server reports, and sends the
// player's moves.
template <typename Game>
class OnlineSheddingHelper
    : public OnlineCardTableHelper<SheddingFollowed<Game>, SheddingScreen<Game>, SheddingTableView> {
  using Base = OnlineCardTableHelper<SheddingFollowed<Game>, SheddingScreen<Game>, SheddingTableView>;

 public:
  using Screen = SheddingScreen<Game>;
  using RoomGame = SheddingFollowed<Game>;
  using Turn = typename Screen::Turn;
  using Events = typename RoomGame::Events;
  using Move = typename RoomGame::Move;

  // --- What the room tells ---
  void Begin(const typename Screen::Start& start, Turn turn) override {
    this->SetTable(start.players);
    isOffered_ = false;
    shedding::ListenToTaps<Game, Move>(
        Table(), [this] { return HasMoves() && !IsChoosing(); },
        [this](const Move& move) { return game_ && game_->Play(move); });
    if (!start.isGoingOn) Table().ShowDeck(rules::deckSize);
  }

  void Show(const Game& game, const Events& events, Turn turn) override {
    if (this->CountsDeeds()) CountShedding(events);
    showing_ = this->StartRoutine(ShowAll(game, events, std::move(turn)));
  }

  void End(const TableResult& result, Turn turn) override {
    showing_ = this->StartRoutine(Finish(result, std::move(turn)));
  }

  void Clear() override {
    choosing_.Stop();
    Base::Clear();
  }

 protected:
  using Base::game_, Base::isOffered_, Base::showing_, Base::Table, Base::HasMoves;

 private:
  void Offer() override {
    const auto moves = game_->LegalMoves();
    shedding::ShowChoice(Table(), game_->GetGame().table.phase, moves);
    // If the player can do nothing but draw a card, this needs no tap, so the stock isn't highlighted.
    const bool isStuck = moves.size() == 1 && std::holds_alternative<rules::shedding::TakeCard>(moves.front());
    if (isStuck) Table().LetTakeCard(false);
    if (IsChoosing()) choosing_ = this->StartRoutine(CountLateChoice());
  }

  void Withdraw() override {
    choosing_.Stop();
    Table().EndChoice();
    Table().SetCardsColor();
  }

  // The seconds that the player has to choose a suit or another player. If they take longer, this counts as a missed
  // move; after several missed moves they must leave the table.
  static constexpr float choiceSeconds = 3;

  bool IsChoosing() const { return game_->GetGame().table.phase != rules::shedding::Phase::Play; }

  Routine ShowAll(Game game, Events events, Turn turn) {
    using rules::shedding::Phase;
    this->StopTime();
    if (events.empty()) {
      shedding::Restore(Table(), game);
    } else {
      co_await Table().Show(shedding::ToCommonEvents(events), shedding::MomentOf(game));
    }
    if (game.table.phase == Phase::Deal || game.table.phase == Phase::Over) {
      Table().ShowTurn({});
    } else {
      Table().ShowTurn(game.table.turn);
      this->StartTime(game.table.turn, {this->core_->settings.turnTime});
    }
  }

  Routine CountLateChoice() {
    co_await Seconds(choiceSeconds);
    this->room_->queue.CountIdleMove();
  }

  Routine Finish(TableResult result, Turn turn) {
    this->StopTime();
    // At the end of the game, the cards that the players still hold are shown. They are taken from the game's state and
    // not from the table, because the table may be outdated if the player was disconnected.
    if (game_->GetGame().table.phase == rules::shedding::Phase::Over) {
      std::vector<std::vector<int>> hands;
      for (const auto& hand : game_->GetGame().hands) hands.push_back(IndexesOf(hand));
      co_await Table().CardsUp(std::move(hands));
    }
    co_await this->EndGame(result, std::move(turn));
  }

  RoutineHandle choosing_;
};

}  // namespace veloria
