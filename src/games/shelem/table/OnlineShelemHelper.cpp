/*
 * Shows an online game on the Shelem table and passes the player's bids and cards to game_. Begin
 * prepares the table and its callbacks; after that, each Show starts ShowAll, which plays the
 * events and then shows whose turn it is and starts the clock. The Turn object moves into the
 * running routine and so lives until that routine has finished.
 */
#include "games/shelem/table/OnlineShelemHelper.h"

#include "base/AtStart.h"
#include "games/rules/Pauses.h"
#include "games/shelem/table/ShelemDeeds.h"
#include "games/shelem/table/ShelemTableView.h"
#include "games/shelem/table/ShelemUiHelper.h"
#include "games/table/cards/Card.h"
#include "games/table/online/OnlineGames.h"

namespace veloria {

using namespace rules::shelem;

VELORIA_COMPONENT(OnlineShelemHelper)

VELORIA_AT_START {
  OnlineGames::Register([](Online& online) {
    OnlineShelemHelper::Join<OnlineShelemHelper>(online, "ShelemStandardRoom", models::MapType::Shelem);
  });
}

// --- The table ---

void OnlineShelemHelper::Begin(const ShelemScreen::Start& start, Turn turn) {
  ShelemTableView& view = Table();
  view.deck = StandardDeck(CardSet::Shelem);
  SetTable(start.players);
  view.playCard = [this](Card& card) { return PlayCardInRoom(card); };
  view.shelemUiHelper->setObligation = [this](int value) {
    // A bid that is chosen while there is no game is dropped.
    if (game_) game_->Play(Obligate{value});
  };
  view.SetScores({}, {});
  isOffered_ = false;
  // A game that is already going on skips the goal message; the turn is then released as soon as
  // Begin returns.
  if (!start.isGoingOn) showing_ = StartRoutine(Open(std::move(turn)));
}

Routine OnlineShelemHelper::Open(Turn turn) {
  Table().TellGoal(game_->GetGame().settings.winCondition);
  co_await Seconds(rules::pauses::goalIsRead);
}

// --- What happened ---

void OnlineShelemHelper::Show(const Game& game, const Events& events, Turn turn) {
  if (CountsDeeds()) CountShelem(game.table, events);
  showing_ = StartRoutine(ShowAll(game, events, std::move(turn)));
}

// Game and events are copies, because the routine goes on after the caller's references may have
// ended.
Routine OnlineShelemHelper::ShowAll(Game game, Events events, Turn turn) {
  ShelemTableView& view = Table();
  StopTime();
  const bool isPast = UpdateSyncing();
  // Has to be read before the events are moved into the view. The list must not be empty.
  const bool isDealt = std::holds_alternative<CardsDealt>(events.front());
  const bool isOn = game.table.phase != Phase::Deal && game.table.phase != Phase::Over;
  // A deal is shown with isSilent off even though the hand is on; afterwards the phase alone
  // decides.
  view.isSilent = isOn && !isDealt;
  if (isDealt) {
    view.StartHand();
    view.SetScores(game_->Hands(), game.table.totalScores);
    view.ShowDeck(rules::deckSize);
    co_await Seconds(isPast ? 0 : rules::pauses::shelemHandBegins);
  }
  co_await view.Show(std::move(events), game.table);
  view.isSilent = isOn;
  if (!isOn) {
    view.ShowTurn({});
  } else {
    view.ShowTurn(game.table.turn);
    StartTime(game.table.turn, {core_->settings.turnTime});
  }
}

// --- The player's own moves ---

void OnlineShelemHelper::Offer() {
  Table().Ask(game_->GetGame());
  Table().shelemUiHelper->StartTimer(static_cast<float>(core_->settings.turnTime));
}

void OnlineShelemHelper::Withdraw() {
  Table().shelemUiHelper->HideObligationPanel();
  Table().SetCardsColor();
}

// Follows the same rules as the offline PlayCard: false means that the tap wasn't taken, while a
// refused card in a trick still returns true.
bool OnlineShelemHelper::PlayCardInRoom(const Card& card) {
  if (!HasMoves()) return false;
  const Phase phase = game_->GetGame().table.phase;
  if (phase == Phase::Obligation) return false;
  const rules::Card played = rules::Card::At(card.index);
  if (phase == Phase::SelectFourCard) return game_->Play(RemoveCard{played});
  if (!game_->Play(PlayCard{played})) Table().RefuseCard();
  return true;
}

}  // namespace veloria
