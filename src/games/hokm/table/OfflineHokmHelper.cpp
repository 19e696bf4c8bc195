/*
 * Runs a game of Hokm against computer players, in which seat 0 is the player. StartGame draws the
 * hakem, saves, and then shows the draw; ResumeGame rebuilds a saved hand by dealing its deck
 * again and repeating its moves. Both first call ResetGame, which stops what is running and ties
 * the view's callbacks to this object. The order of cards in deck_ has to match what game_ has
 * dealt, because the record is made from both.
 */
#include "games/hokm/table/OfflineHokmHelper.h"

#include "ads/AdsManager.h"
#include "base/AtStart.h"
#include "games/hokm/table/HokmRecord.h"
#include "games/hokm/table/HokmTableView.h"
#include "games/progression/TutorialHint.h"
#include "games/table/LuckyCards.h"
#include "games/table/OfflineGames.h"
#include "games/table/cards/Card.h"
#include "games/table/cards/PreparedDeals.h"
#include "player/economy/Economy.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/settings/GameSettings.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using namespace rules::hokm;

VELORIA_COMPONENT(OfflineHokmHelper)

namespace {

// Hokm for three players uses the same table and the same rules. Only the pictures on its cards are different.
VELORIA_AT_START {
  OfflineGames::Register(models::MapType::Hokm, "tables/hokm");
  OfflineGames::Register(models::MapType::HokmThree, "tables/hokm");
}

// Sets just the points needed to win; the other settings keep their defaults.
Settings SettingsOf(int winCondition) { return {.winCondition = winCondition}; }

}  // namespace

// --- Beginning and end ---

void OfflineHokmHelper::StartGame() {
  if (!GameSettings::IsFirstOfflineHokmStartGASend()) {
    EventUtil::SendEvent("First_Offline_Hokm_Game_Started");
    GameSettings::SetFirstOfflineHokmStartGASend();
  }
  ResetGame();
  // The cards decide who becomes the hakem. The result is saved before its animation begins, so that players can't
  // change it by restarting the game.
  std::vector<rules::Play> draws = DrawHakem(HakemDeck(LuckyCards::instance->isLucky, Chance()));
  // The last draw is the one that decides, so its seat becomes the hakem. It has to be read before
  // the draws are moved into NewGame below.
  game_ = Game(SettingsOf(OfflineStart::instance->winGameConditionNum), draws.back().seat);
  Save();
  Play(NewGame(std::move(draws)));
}

// Takes the draws by value, since the routine is still running after StartGame has returned.
Routine OfflineHokmHelper::NewGame(std::vector<rules::Play> draws) {
  HokmTableView& view = Table();
  view.SetMainScore({});
  co_await view.SitDown();
  view.TellGoal(game_.settings.winCondition);
  // Newcomers need longer to read what wins.
  co_await Seconds(Economy::Level() == 1 ? 1.2f : 0.4f);
  view.ShowDeck(rules::deckSize);
  co_await view.Shuffle();
  co_await view.ChoiceHakem(std::move(draws));
  co_await PlayOn();
}

void OfflineHokmHelper::ResumeGame(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round) {
  ResetGame();
  Play(CatchUp(FromRecord(round, SettingsOf(meta.roomCondition))));
}

Routine OfflineHokmHelper::CatchUp(SavedHokm saved) {
  HokmTableView& view = Table();
  game_ = std::move(saved.game);
  view.SetMainScore(game_.table.points);
  view.isSyncing = true;
  // Without a saved deck there is no hand to repeat, and the game goes on from the restored
  // points.
  if (!saved.deck.empty()) {
    AdsManager::instance->NativeBannerAd("in_game", AdsManager::InGame);
    deck_ = std::move(saved.deck);
    view.ShowDeck(rules::deckSize);
    view.ChangeKingImage(game_.table.hakem);
    // The same deck gives everyone the same cards again, so the saved game must stand at the
    // beginning of the hand. The trump has to come before the plays, which depend on it.
    co_await SaveAndShow(game_.Deal(deck_));
    if (saved.trump) co_await Repeat(game_.table.hakem, ChooseTrump{*saved.trump});
    for (const rules::Play& play : saved.plays) co_await Repeat(play.seat, PlayCard{play.card});
  }
  view.EndSyncing();
  Save();
  co_await PlayOn();
}

void OfflineHokmHelper::ResetGame() {
  // Stops the running routine first, so that it can't go on working with a table that has been
  // cleared.
  Stop();
  HokmTableView& view = Table();
  view.Clear();
  view.playCard = [this](Card& card) { return PlayHokmCard(card); };
  view.chooseTrump = [this](rules::Trump trump) { ChoiceHokm(trump); };
  // Starts from the standard deck each time, or the pictures of the game for three would stay on
  // the cards of the next game.
  view.deck = StandardDeck();
  if (OfflineStart::instance->currentGameModeInfo->mapType == MapType::HokmThree) view.deck.Wear(skinOfThree);
}

// --- The deal ---

Routine OfflineHokmHelper::Deal() {
  AdsManager::instance->NativeBannerAd("in_game", AdsManager::InGame);
  HokmTableView& view = Table();
  view.ShowTrump({});
  view.ShowDeck(rules::deckSize);
  view.ShowHakem(game_.table.hakem);
  co_await view.Shuffle();
  co_await Seconds(0.25f);
  // The deck is kept beyond the deal because Record saves it. NewDeck needs the hakem of this
  // hand, so the table must name them by now.
  deck_ = NewDeck();
  co_await SaveAndShow(game_.Deal(deck_));
}

rules::Cards OfflineHokmHelper::NewDeck() {
  const int hakem = game_.table.hakem;
  // A prepared deal goes before the dealer's own cards. Both are arranged around the seat of the
  // hakem.
  if (!HasPreparedDeal()) return dealer_.FirstCards(hakem, GetFavour(), Chance());
  return DeckOf(PickPreparedDeal(Chance()), hakem);
}

Favour OfflineHokmHelper::GetFavour() const {
  const OfflineGameModeInfo& map = *OfflineStart::instance->currentGameModeInfo;
  return {map.randomDef, map.randomAi, map.chanceToDef, LuckyCards::instance->isLucky};
}

void OfflineHokmHelper::Prepare(int seat, Move& move) {
  const auto* choice = std::get_if<ChooseTrump>(&move);
  if (!choice || HasPreparedDeal()) return;
  // Once the trump is known, the dealer may rearrange the cards that are not yet dealt. Hands
  // already dealt stay as they are, and so does a prepared deal.
  dealer_.ArrangeStock(game_, choice->trump, GetFavour(), Chance());
  // Writes the new stock over the end of the deck: if 32 of 52 cards are left, the first 20 stay
  // and the last 32 are replaced. Without this, a resumed game would deal other cards than those
  // that were played.
  std::ranges::copy(game_.stock, deck_.end() - static_cast<std::ptrdiff_t>(game_.stock.size()));
}

// --- Moves ---

Routine OfflineHokmHelper::Think(int seat) {
  if (game_.table.phase == Phase::Trump) {
    Table().TellHakem(seat);
    co_await Seconds(static_cast<float>(Chance().Range(2, 5)));
  } else {
    const float look = AudioManager::cardFlight + rules::TimeToLook(game_.table.LastBlow());
    // Waits for the longer of two times: with a look of 1.4 seconds it is 1.4, with one of 0.3 it
    // is the random time. The next card so doesn't come before the last one has landed and been
    // seen.
    co_await Seconds(std::max(Chance().Range(0.5f, 1.0f), look));
  }
}

Routine OfflineHokmHelper::LetPlayerChoose() {
  HokmTableView& view = Table();
  if (game_.table.phase == Phase::Trump) {
    view.SetHokmChoice(game_.hands[0]);
  } else {
    view.AskForCard(game_.hands[0], game_.table.trick);
  }
  // ChoiceHokm and PlayHokmCard end this wait through Choose. The lines below then tidy up after
  // either kind of choice, whichever was open.
  co_await UntilChosen();
  view.HideHokmChoice();
  view.SetCardsColor();
}

void OfflineHokmHelper::ChoiceHokm(rules::Trump trump) { Choose(ChooseTrump{trump}); }

bool OfflineHokmHelper::PlayHokmCard(Card& card) {
  // False means that the tap was not for a move at this time. A card that the rules refuse still
  // returns true, since the tap has been answered by RefuseCard.
  if (!IsMyTurn() || game_.table.phase != Phase::Play) return false;
  if (Choose(PlayCard{rules::Card::At(card.index)})) {
    TutorialHint::MarkDone("toturial", "PlayCard_Tutorial");
  } else {
    Table().RefuseCard();
  }
  return true;
}

// --- What happened ---

void OfflineHokmHelper::Count(const Events& events) {
  for (const Event& event : events) {
    if (const auto* hand = std::get_if<HandEnded>(&event)) {
      // Team 0 is the player's team, as the player has seat 0.
      LuckyCards::instance->CountHand(hand->team == 0, game_.settings.winCondition);
      if (!GameSettings::IsFirstOfflineHokmEndGASend()) {
        EventUtil::SendEvent("First_Offline_Hokm_Game_Ended");
        GameSettings::SetFirstOfflineHokmEndGASend();
      }
    } else if (const auto* over = std::get_if<GameOver>(&event)) {
      // Counts on game_ having taken in these events already, so that the points are the final
      // ones.
      OfflineStart::instance->SettleGame(OfflineResult::OutcomeFor(over->team), game_.table.points);
    }
  }
}

models::OfflineRoomRoundData OfflineHokmHelper::Record() const { return ToRecord(game_, deck_, dealer_.DrawsOfHand()); }

// The view gets its own copy of the table, which stays the same throughout the animation.
Routine OfflineHokmHelper::Show(Events events) { co_await Table().Show(std::move(events), game_.table); }

}  // namespace veloria
