/*
 * Runs a local game of Shelem: starts or restores it, deals the cards and turns the player's taps
 * into moves. The state of play is in game_. Count gathers past_ and bids_ from the events; Record
 * puts past_ into the saved game, and BidOn shows bids_ again after an advert. A new, a resumed
 * and an interrupted bidding each reset the table first, then fill it and hand over to PlayOn.
 */
#include "games/shelem/table/OfflineShelemHelper.h"

#include "ads/AdsManager.h"
#include "base/AtStart.h"
#include "games/shelem/table/ShelemTableView.h"
#include "games/shelem/table/ShelemUiHelper.h"
#include "games/table/LuckyCards.h"
#include "games/table/OfflineGames.h"
#include "games/table/OfflineStart.h"
#include "games/table/cards/Card.h"
#include "games/table/cards/PreparedDeals.h"

namespace veloria {

using namespace rules::shelem;

VELORIA_COMPONENT(OfflineShelemHelper)

namespace {

VELORIA_AT_START { OfflineGames::Register(models::MapType::Shelem, "tables/shelem"); }

// The win condition is passed separately because its source differs: a new game takes it from
// OfflineStart, a resumed game from the saved room.
Settings SettingsOf(const OfflineGameModeInfo& map, int winCondition) {
  return {winCondition, map.haveYasaInShelem, map.haveScoreDifferenceInShelem};
}

}  // namespace

// --- Beginning and end ---

void OfflineShelemHelper::StartGame() {
  ResetGame();
  const OfflineStart& start = *OfflineStart::instance;
  game_ = Game(SettingsOf(*start.currentGameModeInfo, start.winGameConditionNum));
  // Must be emptied before Save, because Record writes past_.hands into the saved game. Otherwise
  // the new game would begin with the hands of the previous one.
  past_ = {};
  Save();
  Play(NewGame());
}

Routine OfflineShelemHelper::NewGame() {
  ShelemTableView& view = Table();
  view.SetScores({}, {});
  view.TellGoal(game_.settings.winCondition);
  co_await Seconds(3);
  co_await PlayOn();
}

void OfflineShelemHelper::ResumeGame(const models::OfflineRoomMetaData& meta,
                                     const models::OfflineRoomRoundData& round) {
  ResetGame();
  Play(CatchUp(FromRecord(round, SettingsOf(*OfflineStart::instance->currentGameModeInfo, meta.roomCondition))));
}

// Takes the saved game by value, so that its deck and moves stay alive while the routine waits
// between the steps.
Routine OfflineShelemHelper::CatchUp(SavedShelem saved) {
  ShelemTableView& view = Table();
  game_ = std::move(saved.game);
  past_ = std::move(saved.past);
  view.SetScores(past_.hands, game_.table.totalScores);
  view.isSyncing = true;
  // With an empty deck only the scores are restored, and PlayOn continues from the state before
  // the deal. Otherwise the moves are the hakem's bid, three passes, up to four discards and then
  // the played cards, so their order matters.
  if (!saved.deck.empty()) {
    co_await SaveAndShow(game_.Deal(saved.deck, saved.hakem));
    for (const auto& [seat, move] : saved.moves) co_await Repeat(seat, move);
  }
  view.EndSyncing();
  Save();
  co_await PlayOn();
}

// Continues a game that was interrupted by an advert. If the players were still bidding, they start bidding again,
// because bids aren't saved. The cards stay the same, so watching an advert can't bring anybody better cards.
void OfflineShelemHelper::ComeBack(const models::OfflineRoomMetaData& meta) {
  if (game_.table.phase != Phase::Obligation) return GameTable::ComeBack(meta);
  ResetGame();
  Play(BidOn());
}

Routine OfflineShelemHelper::BidOn() {
  ShelemTableView& view = Table();
  view.SetScores(past_.hands, game_.table.totalScores);
  view.isSyncing = true;
  Events dealt;
  // Builds the deal from the hands in game_, which already contains the bids. The events go
  // straight to Show, because a CardsDealt that reached Count would clear bids_.
  for (int seat = 0; seat < 4; ++seat) dealt.push_back(CardsDealt{seat, game_.hands[static_cast<std::size_t>(seat)]});
  co_await Show(std::move(dealt));
  // The bids need a call of their own: the view lays the four table cards only when the last event
  // is a CardsDealt. An empty list must not be passed, because the view reads its last event.
  if (!bids_.empty()) co_await Show(bids_);
  view.EndSyncing();
  co_await PlayOn();
}

void OfflineShelemHelper::ResetGame() {
  Stop();
  ShelemTableView& view = Table();
  view.Clear();
  view.deck = StandardDeck(CardSet::Shelem);
  view.playCard = [this](Card& card) { return PlayCard(card); };
  view.shelemUiHelper->setObligation = [this](int value) { SetObligation(value); };
}

// --- The deal ---

Routine OfflineShelemHelper::Deal() {
  if (HasPreparedDeal()) AdsManager::instance->NativeBannerAd("in_game", AdsManager::InGame);
  ShelemTableView& view = Table();
  view.StartHand();
  view.ShowDeck(rules::deckSize);
  co_await Seconds(1);
  const int firstSeat = LuckyCards::instance->isLucky ? 0 : Chance().Range(0, 4);
  const OfflineGameModeInfo& map = *OfflineStart::instance->currentGameModeInfo;
  // The limits minCap and maxCap affect only a shuffled deck; a prepared deal is taken without
  // them.
  const rules::DeckOrder order =
      HasPreparedDeal() ? PickPreparedDeal(Chance()) : rules::FillShuffleDeck(map.minCap, map.maxCap, Chance());
  co_await SaveAndShow(game_.Deal(DeckOf(order, firstSeat), firstSeat));
}

// --- Moves ---

Routine OfflineShelemHelper::Think(int) {
  // The hakem discards in four separate moves, so each of them gets a shorter wait than a bid or a
  // played card.
  co_await Seconds(game_.table.phase == Phase::SelectFourCard ? 0.3f : Chance().Range(0.5f, 1.0f));
}

Routine OfflineShelemHelper::LetPlayerChoose() {
  ShelemTableView& view = Table();
  if (game_.table.phase == Phase::Obligation && game_.table.bid >= 160) {
    SetObligation(0);  // no higher bid is possible, so the player has to pass
    co_return;
  }
  view.Ask(game_);
  co_await UntilChosen();
  view.shelemUiHelper->HideObligationPanel();
  view.SetCardsColor();
}

// Returns false for a tap that comes at the wrong time or during the bidding, which goes through
// SetObligation. For a discard the result is that of Choose. While tricks are played it is true
// even for a card that the rules refuse, after RefuseCard has answered it.
bool OfflineShelemHelper::PlayCard(Card& card) {
  if (!IsMyTurn() || game_.table.phase == Phase::Obligation) return false;
  const rules::Card played = rules::Card::At(card.index);
  if (game_.table.phase == Phase::SelectFourCard) return Choose(RemoveCard{played});
  if (!Choose(rules::PlayCard{played})) Table().RefuseCard();
  return true;
}

// --- What happened ---

void OfflineShelemHelper::Count(const Events& events) {
  for (const Event& event : events) {
    if (std::holds_alternative<CardsDealt>(event)) {
      bids_.clear();
    } else if (std::holds_alternative<Obligated>(event)) {
      bids_.push_back(event);
    } else if (std::holds_alternative<TableCardsTaken>(event)) {
      // Must be copied before the first discard, while the hakem still holds sixteen cards.
      // FromRecord rebuilds the deck from these hands: 4 x 12 + 4 = 52 cards.
      past_.dealt = game_.hands;
    } else if (const auto* hand = std::get_if<HandEnded>(&event)) {
      past_.hands.push_back(*hand);
    } else if (const auto* over = std::get_if<GameOver>(&event)) {
      OfflineStart::instance->SettleGame(OfflineResult::OutcomeFor(over->team), game_.table.totalScores);
    }
  }
}

models::OfflineRoomRoundData OfflineShelemHelper::Record() const { return ToRecord(game_, past_); }

Routine OfflineShelemHelper::Show(Events events) {
  // While the players are bidding, an advert is shown on the table. It is hidden afterwards, because the player's cards
  // then lie over it and a tap beside a card would open the advert.
  if (game_.table.phase != Phase::Obligation) AdsManager::instance->HideNativeBanner(AdsManager::InGame);
  co_await Table().Show(std::move(events), game_.table);
}

}  // namespace veloria
