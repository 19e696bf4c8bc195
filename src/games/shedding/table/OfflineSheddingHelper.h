#pragma once

#include "games/shedding/table/SheddingDeeds.h"
#include "games/shedding/table/SheddingEvents.h"
#include "games/shedding/table/SheddingRecord.h"
#include "games/shedding/table/SheddingTaps.h"
#include "games/table/GameTable.h"
#include "games/table/LuckyCards.h"
#include "games/table/OfflineStart.h"

namespace veloria {

// Zeviz Izevad or Uno against computer players.
template <typename Game, typename Move>
class OfflineSheddingHelper : public GameTable<Game, Move, SheddingTableView> {
 public:
  void StartGame() override {
    ResetGame();
    game_ = Game(SettingsOf(OfflineStart::instance->currentGameModeInfo->playersCount));
    DealAndPlay();
  }

  void ResumeGame(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round) override {
    ResetGame();
    game_ = Game(SettingsOf(meta.playersCount));
    Game saved = game_;
    if (!FromRecord(round, saved)) return DealAndPlay();
    game_ = std::move(saved);
    shedding::Restore(Table(), game_);
    this->Play(this->PlayOn());
  }

  void ResetGame() override {
    this->Stop();
    Table().Clear();
    shedding::ListenToTaps<Game, Move>(
        Table(), [this] { return this->IsMyTurn() && game_.table.phase == Phase::Play; },
        [this](const Move& move) { return this->Choose(move); });
  }

 protected:
  using Base = GameTable<Game, Move, SheddingTableView>;
  using Base::game_, Base::Table, Base::Save;
  using typename Base::Events;
  using typename Base::Phase;

 private:
  static rules::shedding::Settings SettingsOf(int seats) {
    const OfflineGameModeInfo& map = *OfflineStart::instance->currentGameModeInfo;
    return {.seats = std::clamp(seats, 2, rules::shedding::maxSeats), .minCap = map.minCap, .maxCap = map.maxCap};
  }

  // Deals and starts the game. The whole deal is decided and saved before the first card is shown, so that the cards
  // stay the same if the program ends meanwhile.
  void DealAndPlay() {
    const int first = LuckyCards::instance->isLucky ? 0 : this->Chance().Range(0, game_.table.seats);
    const auto direction = static_cast<rules::shedding::Direction>(this->Chance().Range(1, 3));
    Events events = game_.Deal(game_.NewDeck(this->Chance()), first, direction);
    Save();
    this->Play(Begin(std::move(events)));
  }

  Routine Begin(Events events) {
    co_await Seconds(0.7f);  // waits until the menu has disappeared from the screen before the cards are dealt
    Table().ShowDeck(rules::deckSize);
    co_await Show(std::move(events));
    co_await this->PlayOn();
  }

  // --- Moves ---
  Routine Think(int) override { co_await Seconds(game_.table.phase == Phase::Play ? 1.5f : 1.0f); }

  Routine LetPlayerChoose() override {
    SheddingTableView& view = Table();
    shedding::ShowChoice(view, game_.table.phase, game_.LegalMoves(0));
    if (game_.table.phase == Phase::Play && !game_.CheckHand(0)) {
      // If none of the player's cards can be played, they draw one: by a tap, or automatically after a moment.
      const double latest = Time::Now() + 1;
      co_await Until([this, latest] { return !this->IsMyTurn() || Time::Now() >= latest; });
      this->Choose(rules::shedding::TakeCard{});
    }
    co_await this->UntilChosen();
    view.EndChoice();
    view.SetCardsColor();
  }

  // --- What happened ---
  void Count(const Events& events) override {
    if (const auto* over = std::get_if<rules::shedding::GameOver>(&events.back())) {
      const rules::shedding::HandSizes sizes = game_.CountHands();
      OfflineStart::instance->SettleGame(OfflineResult::OutcomeFor(over->seat), {}, over->seat,
                                         {sizes.begin(), sizes.end()});
    }
  }

  void CountDeeds(const Events& events) override { CountShedding(events); }

  models::OfflineRoomRoundData Record() const override {
    std::vector<std::string> playerIds;
    for (int seat = 0; seat < game_.table.seats; ++seat) playerIds.push_back(Table().Seat(seat).id);
    return ToRecord(game_, playerIds);
  }

  Routine Show(Events events) override {
    co_await Table().Show(shedding::ToCommonEvents(events), shedding::MomentOf(game_));
  }
};

}  // namespace veloria
