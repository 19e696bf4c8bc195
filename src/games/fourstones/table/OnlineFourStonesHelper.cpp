/*
 * Joins an online game of Four Stones to the table view. Begin hands the view two callbacks that
 * turn the player's taps into moves for the online game. Show counts the deeds and starts ShowAll,
 * which plays the events one batch at a time and sets the turn and the clock only after the view
 * is done with them.
 */
#include "games/fourstones/table/OnlineFourStonesHelper.h"

#include "base/AtStart.h"
#include "games/fourstones/table/FourStonesDeeds.h"
#include "games/fourstones/table/FourStonesTableView.h"
#include "games/rules/Pauses.h"
#include "games/table/cards/Card.h"
#include "games/table/online/OnlineGames.h"

namespace veloria {

using namespace rules::fourstones;

VELORIA_COMPONENT(OnlineFourStonesHelper)

VELORIA_AT_START {
  OnlineGames::Register([](Online& online) {
    OnlineFourStonesHelper::Join<OnlineFourStonesHelper>(online, "FourStoneRoom", models::MapType::FourBarg);
  });
}

// --- The table ---

void OnlineFourStonesHelper::Begin(const FourStonesScreen::Start& start, Turn) {
  SetTable(start.players);
  FourStonesTableView& view = Table();
  // Both callbacks check the phase first, so in the wrong phase they return false and no move is
  // handed to the game.
  view.playCard = [this](Card& card) {
    return IsMyTurn(Phase::Play) && game_->Play(rules::PlayCard{rules::Card::At(card.index)});
  };
  view.takeCards = [this](const rules::Cards& cards) {
    return IsMyTurn(Phase::Choose) && game_->Play(TakeCards{cards});
  };
  isOffered_ = false;
}

// --- What happened ---

void OnlineFourStonesHelper::Show(const Game& game, const Events& events, Turn turn) {
  if (CountsDeeds()) CountFourStones(events);
  // ShowAll gets its own copies of the game and the events, because it still runs after this call
  // has returned.
  showing_ = StartRoutine(ShowAll(game, events, std::move(turn)));
}

Routine OnlineFourStonesHelper::ShowAll(Game game, Events events, Turn turn) {
  FourStonesTableView& view = Table();
  const rules::fourstones::Table& table = game.table;
  // A batch that ends with TableLaid begins a round, so the view is set up before its events are
  // shown.
  if (!events.empty() && std::holds_alternative<TableLaid>(events.back())) {
    StopTime();
    view.isSyncing = room_->queue.IsSyncing();  // players who reconnect see the cards at once, without animations
    view.StartRound(table, game.settings.rounds);
    view.ChangeKingImage(table.hakem);
    view.ShowDeck(rules::deckSize);
    for (const int team : {0, 1}) view.SetSoorUI(team, table.won[static_cast<std::size_t>(team)].soors);
    co_await view.Pause(rules::pauses::roundBegins);
  }
  co_await view.Show(std::move(events), table);
  if (view.isSyncing) view.EndSyncing();
  if (table.phase == Phase::Deal) {
    view.ShowTurn({});
    StopTime();
  } else {
    view.ShowTurn(table.turn);
    // The division is one of whole numbers: a turn time of 15 gives 15 and 7.
    const int time = core_->settings.turnTime;
    StartTime(table.turn, {time, time / 2});
  }
}

// --- The player's own moves ---

bool OnlineFourStonesHelper::IsMyTurn(Phase phase) const { return HasMoves() && game_->GetGame().table.phase == phase; }

void OnlineFourStonesHelper::Offer() {
  if (game_->GetGame().table.phase == Phase::Choose) return Table().OfferChoice(game_->LegalMoves());
  Table().PlayTurnSound();
}

void OnlineFourStonesHelper::Withdraw() { Table().EndChoice(); }

}  // namespace veloria
