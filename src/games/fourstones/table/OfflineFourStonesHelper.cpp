/*
 * Runs an offline game by joining the rules in `game_` to the table view. Taps reach the rules
 * through the callbacks that ResetGame installs, and the events that the rules return go to the
 * view through Show. A new game and a resumed one both reset the table first and end up in PlayOn,
 * but a resumed one rebuilds its saved state on the table before that.
 */
#include "games/fourstones/table/OfflineFourStonesHelper.h"

#include "base/AtStart.h"
#include "games/fourstones/table/FourStonesRecord.h"
#include "games/fourstones/table/FourStonesTableView.h"
#include "games/table/LuckyCards.h"
#include "games/table/OfflineGames.h"
#include "games/table/OfflineStart.h"
#include "games/table/cards/Card.h"

namespace veloria {

using namespace rules::fourstones;

VELORIA_COMPONENT(OfflineFourStonesHelper)

namespace {

VELORIA_AT_START { OfflineGames::Register(models::MapType::FourBarg, "tables/stones"); }

Settings SettingsOf(int seats, int rounds) {
  const OfflineGameModeInfo& map = *OfflineStart::instance->currentGameModeInfo;
  // Any number of seats other than 2 becomes 4, so a record with a count of 0 can't cause a
  // division by zero in FromRecord.
  return {.seats = seats == 2 ? 2 : 4, .rounds = rounds, .minCap = map.minCap, .maxCap = map.maxCap};
}

}  // namespace

// --- Beginning and end ---

void OfflineFourStonesHelper::StartGame() {
  ResetGame();
  const OfflineStart& start = *OfflineStart::instance;
  const Settings settings = SettingsOf(Table().SeatCount(), start.winGameConditionNum);
  // The second argument is the seat of the hakem: seat 0, the player's own, if they are lucky,
  // otherwise a random one.
  game_ = Game(settings, LuckyCards::instance->isLucky ? 0 : Chance().Range(0, settings.seats));
  Save();
  Play(PlayOn());
}

void OfflineFourStonesHelper::ResumeGame(const models::OfflineRoomMetaData& meta,
                                         const models::OfflineRoomRoundData& round) {
  ResetGame();
  Play(CatchUp(FromRecord(round, SettingsOf(meta.playersCount, meta.roomCondition))));
}

Routine OfflineFourStonesHelper::CatchUp(Game saved) {
  FourStonesTableView& view = Table();
  game_ = std::move(saved);
  const rules::fourstones::Table& table = game_.table;
  view.StartRound(table, game_.settings.rounds);
  if (!WantsDeal()) {
    // Restores the table of a saved game by dealing its cards once more, without animations.
    view.isSyncing = true;
    view.ChangeKingImage(table.hakem);
    // Since these events include dealt cards, the view finishes them with EndDeal, which also
    // shows the stock, sorts the hand and sets `takesCards` again after StartRound has cleared it.
    Events state = {SetStarted{table.set, table.IsLastSet()}};
    for (int seat = 0; seat < table.seats; ++seat) {
      state.push_back(rules::CardsDealt{seat, game_.hands[static_cast<std::size_t>(seat)]});
    }
    state.push_back(TableLaid{table.cards});
    co_await Show(std::move(state));
    // Earlier sweeps are set directly, because a Soor event would announce them as new.
    for (const int team : {0, 1}) view.SetSoorUI(team, table.won[static_cast<std::size_t>(team)].soors);
    view.EndSyncing();
    // If the game was saved while the player had still to choose which cards to capture, they capture nothing, and
    // their card stays on the table.
    if (table.phase == Phase::Choose && table.turn == 0) co_await SaveAndShow(game_.ForgoChoice());
  }
  co_await PlayOn();
}

void OfflineFourStonesHelper::ResetGame() {
  Stop();
  FourStonesTableView& view = Table();
  view.Clear();
  view.playCard = [this](Card& card) { return PlayCardInRoom(card); };
  view.takeCards = [this](const rules::Cards& cards) { return TakeCards(cards); };
}

// --- Moves ---

Routine OfflineFourStonesHelper::Deal() {
  FourStonesTableView& view = Table();
  view.StartRound(game_.table, game_.settings.rounds);
  // The deck is whole until the cards are dealt. EndDeal then lowers it, by 20 cards after the
  // first set with four seats.
  view.ShowDeck(rules::deckSize);
  co_await Seconds(0.5f);  // so that the crown falls where it is seen, on a table that has appeared
  view.ChangeKingImage(game_.table.hakem);
  co_await Seconds(1.5f);
  co_await SaveAndShow(game_.Deal(game_.NewDeck(Chance())));
}

// A capture follows a card that has just been played and shown, so it needs hardly any further
// delay.
Routine OfflineFourStonesHelper::Think(int) { co_await Seconds(game_.table.phase == Phase::Choose ? 0.1f : 1); }

Routine OfflineFourStonesHelper::LetPlayerChoose() {
  FourStonesTableView& view = Table();
  const bool chooses = game_.table.phase == Phase::Choose;
  if (chooses) {
    view.OfferChoice(game_.LegalMoves(0));
  } else {
    view.PlayTurnSound();
  }
  co_await UntilChosen();
  // Uses the phase from before the wait, as the chosen move may have changed it. The marks and
  // enlarged cards of the choice must be cleared in any case.
  if (chooses) view.EndChoice();
}

bool OfflineFourStonesHelper::PlayCardInRoom(Card& card) {
  // A card on the screen knows only its index, so it is turned back into a card of the rules
  // first.
  return Choose(rules::PlayCard{rules::Card::At(card.index)});
}

// --- What happened ---

void OfflineFourStonesHelper::Count(const Events& events) {
  for (const Event& event : events) {
    if (const auto* over = std::get_if<GameOver>(&event)) {
      OfflineStart::instance->SettleGame(OfflineResult::OutcomeFor(over->team), game_.table.points);
    }
  }
}

models::OfflineRoomRoundData OfflineFourStonesHelper::Record() const { return ToRecord(game_); }

// The view takes the table by value, so it keeps the state that belongs to these events even if
// `game_` changes during the animations.
Routine OfflineFourStonesHelper::Show(Events events) { co_await Table().Show(std::move(events), game_.table); }

}  // namespace veloria
