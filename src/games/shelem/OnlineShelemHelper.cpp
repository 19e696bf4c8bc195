/*
 * Runs a shared Shelem table for an online room: it plays the room's news as animations and turns
 * the player's taps into moves. The room's calls start routines, and Show stops the clock until
 * its events have been shown. Update compares whether a move is possible now with what was last
 * offered, and opens or closes the player's controls when that changes. The handlers depend on
 * game_, which Join sets and Clear resets.
 */
#include "games/shelem/OnlineShelemHelper.h"

#include "games/cardtable/Card.h"
#include "games/online/OnlineGames.h"
#include "games/shelem/ShelemDeeds.h"
#include "games/shelem/ShelemTableView.h"
#include "games/shelem/ShelemUiHelper.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using namespace rules::shelem;

VELORIA_COMPONENT(OnlineShelemHelper)

const bool OnlineShelemHelper::isRegistered = OnlineGames::Register(&OnlineShelemHelper::Join);

// The returned pointer hands ownership of the game to the caller, while the helper keeps only a
// raw pointer to it. Clear must therefore drop that pointer.
void OnlineShelemHelper::Join(Online& online) {
  online.room.tables["ShelemStandardRoom"] = [&online](OnlineRoomManager& room) {
    OnlineShelemHelper& helper = TableFor<OnlineShelemHelper>(models::MapType::Shelem, online.core, room, online.games);
    auto game = std::make_unique<OnlineShelem>(room, helper);
    helper.game_ = game.get();
    return game;
  };
}

ShelemTableView& OnlineShelemHelper::Table() const { return GetObject().Get<ShelemTableView>(); }

// --- The table ---

void OnlineShelemHelper::Begin(const ShelemScreen::Start& start, Turn turn) {
  SetTable(start.players, start.isGoingOn);
  ShelemTableView& view = Table();
  view.deck = StandardDeck();
  view.showsHand = !start.isVisitor;
  view.playCard = [this](Card& card) { return PlayCardInRoom(card); };
  view.shelemUiHelper->setObligation = [this](int value) {
    if (game_) game_->Play(Obligate{value});
  };
  view.SetScores({}, {});
  isOffered_ = false;
  if (!start.isGoingOn) showing_ = StartRoutine(Open(std::move(turn)));
}

Routine OnlineShelemHelper::Open(Turn turn) {
  const std::string points = std::to_string(game_->GetGame().settings.winCondition);
  Table().ShowTableNews("First to " + points, "بازی تا " + points + " امتیاز");
  co_await Seconds(2.5f);
}

void OnlineShelemHelper::End(const TableResult& result, Turn turn) {
  showing_ = StartRoutine(EndGame(result, std::move(turn)));
}

void OnlineShelemHelper::Clear() {
  game_ = nullptr;
  showing_.Stop();
  StopTime();
  Table().Clear();
  Table().showsHand = true;
}

// --- What happened ---

void OnlineShelemHelper::Show(const Game& game, const Events& events, Turn turn) {
  if (CountsDeeds()) CountShelem(game.table, events);
  showing_ = StartRoutine(ShowAll(game, events, std::move(turn)));
}

// The game and events are copies because the routine continues over several pauses, after the
// references given to Show may have ended. The list must not be empty, since its first event
// decides whether a new hand is set up.
Routine OnlineShelemHelper::ShowAll(Game game, Events events, Turn turn) {
  ShelemTableView& view = Table();
  StopTime();
  if (std::holds_alternative<CardsDealt>(events.front())) {
    view.StartHand();
    view.SetScores(game_->Hands(), game.table.totalScores);
    view.ShowDeck(rules::deckSize);
    co_await Seconds(0.5f);
  }
  co_await view.Show(std::move(events), game.table);
  if (game.table.phase == Phase::Deal || game.table.phase == Phase::Over) {
    view.ShowTurn({});
  } else {
    view.ShowTurn(game.table.turn);
    StartTime(game.table.turn, {core_->settings.turnTime});
  }
}

// --- The player's own moves ---

void OnlineShelemHelper::Update() {
  // While the queue is busy nothing is offered, even if the rules already allow a move.
  const bool isMine = game_ && !room_->queue.IsBusy() && !game_->LegalMoves().empty();
  if (isMine == isOffered_) return;
  isOffered_ = isMine;
  isMine ? Offer() : Withdraw();
}

void OnlineShelemHelper::Offer() {
  ShelemTableView& view = Table();
  const Game& game = game_->GetGame();
  if (game.table.phase == Phase::Obligation) {
    AudioManager::instance->YourTrun();
    view.shelemUiHelper->SetAvailableObligate(game.table.bid);
    view.shelemUiHelper->StartTimer(static_cast<float>(core_->settings.turnTime));
  } else if (game.table.phase == Phase::PlayCard) {
    view.AskForCard(game.hands[0], game.table.trick);
  }
}

void OnlineShelemHelper::Withdraw() {
  Table().shelemUiHelper->HideObligationPanel();
  Table().SetCardsColor();
}

// False means that no move was made from this tap. When four cards are put aside, the result is
// the game's own answer. In play, a card that the game rejects is shown as refused, yet the result
// is still true.
bool OnlineShelemHelper::PlayCardInRoom(const Card& card) {
  if (!game_ || game_->LegalMoves().empty()) return false;
  const Phase phase = game_->GetGame().table.phase;
  if (phase == Phase::Obligation) return false;
  const rules::Card played = rules::Card::At(card.index);
  if (phase == Phase::SelectFourCard) return game_->Play(RemoveCard{played});
  if (!game_->Play(PlayCard{played})) Table().RefuseCard();
  return true;
}

}  // namespace veloria
