/*
 * Links an online game of Four Stones with the table view. The room's side calls Begin, Show and
 * End, and the last two run as routines that hold their Turn until they finish. In the other
 * direction, taps on cards go to the game as moves, and Update offers the player a move once the
 * queue is idle. Both directions depend on game_, which is null outside a game.
 */
#include "games/fourstones/OnlineFourStonesHelper.h"

#include "games/cardtable/Card.h"
#include "games/fourstones/FourStonesDeeds.h"
#include "games/fourstones/FourStonesTableView.h"
#include "games/online/OnlineGames.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using namespace rules::fourstones;

VELORIA_COMPONENT(OnlineFourStonesHelper)

const bool OnlineFourStonesHelper::isRegistered = OnlineGames::Register(&OnlineFourStonesHelper::Join);

void OnlineFourStonesHelper::Join(Online& online) {
  online.room.tables["FourStoneRoom"] = [&online](OnlineRoomManager& room) {
    OnlineFourStonesHelper& helper =
        TableFor<OnlineFourStonesHelper>(models::MapType::FourBarg, online.core, room, online.games);
    // The room gets the ownership; the helper keeps a bare pointer, which Clear must drop.
    auto game = std::make_unique<OnlineFourStones>(room, helper);
    helper.game_ = game.get();
    return game;
  };
}

FourStonesTableView& OnlineFourStonesHelper::Table() const { return GetObject().Get<FourStonesTableView>(); }

// --- The table ---

void OnlineFourStonesHelper::Begin(const FourStonesScreen::Start& start, Turn) {
  SetTable(start.players, start.isGoingOn);
  FourStonesTableView& view = Table();
  view.showsHand = !start.isVisitor;
  view.playCard = [this](Card& card) {
    // IsMyTurn comes first: it also keeps a tap after Clear from using the null game_.
    return IsMyTurn(Phase::Play) && game_->Play(rules::PlayCard{rules::Card::At(card.index)});
  };
  view.takeCards = [this](const rules::Cards& cards) {
    return IsMyTurn(Phase::Choose) && game_->Play(TakeCards{cards});
  };
  // A move that is already open is offered again after a new start.
  isOffered_ = false;
}

void OnlineFourStonesHelper::End(const TableResult& result, Turn turn) {
  showing_ = StartRoutine(EndGame(result, std::move(turn)));
}

void OnlineFourStonesHelper::Clear() {
  // From here on IsMyTurn and Update find no game, whatever is still tapped.
  game_ = nullptr;
  showing_.Stop();
  StopTime();
  Table().Clear();
  Table().showsHand = true;
}

// --- What happened ---

void OnlineFourStonesHelper::Show(const Game& game, const Events& events, Turn turn) {
  // Counted before the routine starts, so stopping the display loses no deeds.
  if (CountsDeeds()) CountFourStones(events);
  showing_ = StartRoutine(ShowAll(game, events, std::move(turn)));
}

// Takes copies, since the routine goes on after the references given to Show may have ended.
Routine OnlineFourStonesHelper::ShowAll(Game game, Events events, Turn turn) {
  FourStonesTableView& view = Table();
  const rules::fourstones::Table& table = game.table;
  // TableLaid as the last event means that the whole table is shown anew, so the old one is
  // cleared before the events play.
  if (!events.empty() && std::holds_alternative<TableLaid>(events.back())) {
    StopTime();
    view.StartRound(table, game.settings.rounds);
    view.ShowDeck(rules::deckSize);
    for (const int team : {0, 1}) view.SetSoorUI(team, table.won[static_cast<std::size_t>(team)].soors);
    co_await Seconds(1);
  }
  co_await view.Show(std::move(events), table);
  // Nobody can move until cards are dealt, so no clock runs.
  if (table.phase == Phase::Deal) {
    view.ShowTurn({});
    StopTime();
  } else {
    view.ShowTurn(table.turn);
    const int time = core_->settings.turnTime;
    StartTime(table.turn, {time, time / 2});
  }
}

// --- The player's own moves ---

bool OnlineFourStonesHelper::IsMyTurn(Phase phase) const {
  return game_ && game_->GetGame().table.phase == phase && !game_->LegalMoves().empty();
}

void OnlineFourStonesHelper::Update() {
  const bool isMine = game_ && !room_->queue.IsBusy() && !game_->LegalMoves().empty();
  // Goes on only when the answer changes; otherwise the sound or the choice would start again at
  // each update.
  if (isMine == isOffered_) return;
  isOffered_ = isMine;
  if (!isMine) return Table().EndChoice();
  if (game_->GetGame().table.phase == Phase::Choose) return Table().OfferChoice(game_->LegalMoves());
  AudioManager::instance->YourTrun();
}

}  // namespace veloria
