/*
 * Runs a game of Hokm against computer players. `game_` holds the state of the rules; dealing and
 * moves change it and return events, which Happen counts, saves and shows in that order. PlayOn
 * repeats this until the game is over, dealing in the deal phase and otherwise asking the seat
 * whose turn it is. The player's taps arrive through ChoiceHokm and PlayHokmCard, which leave a
 * move in `chosen_` for the waiting routine. A saved game is replayed through the same steps with
 * the view's `isSyncing` set.
 */
#include "games/cardtable/HokmTable.h"

#include "app/GameManager.h"
#include "app/analytics/GameAnalyticsUtil.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "games/cardtable/Card.h"
#include "games/cardtable/CardFaces.h"
#include "games/cardtable/HokmRecord.h"
#include "games/cardtable/OfflineGames.h"
#include "games/cardtable/OfflineRoomManager.h"
#include "games/cardtable/Player.h"
#include "games/cardtable/PreparedDeals.h"
#include "rules/hokm/ComputerPlayer.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using namespace rules::hokm;

namespace {

// Three-seat Hokm is this same game with its own faces.
const bool isRegistered = [] {
  // Runs while static objects are initialised, so the callbacks look up the manager when they are
  // called and not here. Both map types share them; ResetHokm picks the faces that differ.
  const OfflineGame hokm = {
      .start = [] { GameManager::instance->StartGameRound(); },
      .playCard = [](Card& card) { return GameManager::instance->PlayHokmCard(card); },
      .resume = [](const auto& meta, const auto& round) { GameManager::instance->ResumeHokm(meta, round); },
      .reset = [] { GameManager::instance->ResetHokm(); }};
  return OfflineGames::Register(models::MapType::Hokm, hokm) &&
         OfflineGames::Register(models::MapType::HokmThree, hokm);
}();

HokmTableView& View() { return *UIManager::instance; }
Random& Chance() { return World::Get().random; }

}  // namespace

void HokmTable::Describe(Type& type) { type.Operation("ChoiceHokm", &HokmTable::ChoiceHokm); }

// --- Beginning and end ---

void HokmTable::StartGameRound() {
  GameManager& manager = *GameManager::instance;
  if (!manager.IsFirstOfflineHokmStartGASend()) {
    EventUtil::SendEvent("First_Offline_Hokm_Game_Started");
    manager.SetFirstOfflineHokmStartGASend();
  }
  // Stops the former game's routine before `game_` is replaced, since that routine works on the
  // same members.
  ResetHokm();
  // Whoever is hakem is settled before the first card falls, so that a game killed meanwhile has the same one.
  std::vector<rules::Play> draws = rules::hokm::DrawHakem(HakemDeck(manager.isLucky, Chance()));
  // Whoever drew last is hakem, so `draws` must not be empty, and it is read here before being
  // moved into the routine.
  game_ = Game({.winCondition = manager.winGameConditionNum}, draws.back().seat);
  SaveHokm();
  playing_ = manager.StartRoutine(NewGame(std::move(draws)));
}

Routine HokmTable::NewGame(std::vector<rules::Play> draws) {
  View().TableInit();
  View().SetMainScore({});
  const std::string points = std::to_string(game_.settings.winCondition);
  View().ShowTableNews("First to " + points, "بازی تا " + points + " دست");
  co_await Seconds(4);
  View().ShowDeck(rules::deckSize);
  co_await View().ChoiceHakem(std::move(draws));
  co_await PlayOn();
}

void HokmTable::ResumeHokm(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round) {
  ResetHokm();
  playing_ = GameManager::instance->StartRoutine(CatchUp(FromRecord(round, meta.roomCondition)));
}

// Rebuilds the table by dealing the saved deck again and repeating the trump and the plays. An
// empty deck means that no hand had been dealt, so PlayOn begins with a deal; without a saved
// trump it goes on with the choice of trump.
Routine HokmTable::CatchUp(SavedHokm saved) {
  HokmTableView& view = View();
  game_ = std::move(saved.game);
  view.TableInit();
  view.SetMainScore(game_.table.points);
  view.isSyncing = true;
  if (!saved.deck.empty()) {
    deck_ = std::move(saved.deck);
    view.ShowDeck(rules::deckSize);
    view.ChangeKingImage(game_.table.hakem);
    co_await Happen(game_.Deal(deck_));
    if (saved.trump) co_await Happen(game_.Apply(game_.table.hakem, ChooseTrump{*saved.trump}));
    for (const rules::Play& play : saved.plays) {
      const Move move = PlayCard{play.card};
      // A saved play that the rules don't allow at this point is passed over instead of being
      // applied.
      if (game_.IsLegal(play.seat, move)) co_await Happen(game_.Apply(play.seat, move));
    }
  }
  for (int seat = 0; seat < 4; ++seat) {
    for (Card* card : view.Seat(seat).hand->Cards()) card->Arrive();
  }
  // Happen doesn't save during the replay, so the record isn't overwritten with a half-rebuilt
  // hand; one save follows when all is in place.
  view.isSyncing = false;
  SaveHokm();
  co_await PlayOn();
}

void HokmTable::ResetHokm() {
  // The routine is stopped first, so that it can't go on with a table that is being cleared. A tap
  // left in `chosen_` would otherwise count as the first move of the next game.
  playing_.Stop();
  chosen_.reset();
  GameManager::instance->gameOn = false;
  HokmTableView& view = View();
  view.isSyncing = false;
  view.hokmChoice->SetActive(false);
  view.ClearTable();
  view.ClearHands();
  view.ClearWinCardsPlace();
  view.ClearKingLogo();
  view.ShowDeck(0);
  const OfflineMapRecord& map = GameManager::instance->currentGameModeInfo;
  view.skin = map && map->mapType == MapType::HokmThree ? skinOfThree : Preferences::GetInt("CardIndex");
}

// --- The game's course ---

Routine HokmTable::PlayOn() {
  while (game_.table.phase != Phase::Over) {
    // The choice of trump is a move like any other here: each phase but the deal goes to MoveSeat,
    // which tells trump from play itself.
    const bool isWell = co_await (game_.table.phase == Phase::Deal ? DistributeCard() : MoveSeat(game_.table.turn));
    if (!isWell) co_return;  // told in the log; going on would only fail again
  }
  const std::array<int, 2> points = game_.table.points;
  co_await GameManager::instance->ShowResult(points[0] >= game_.settings.winCondition, points);
}

Routine HokmTable::DistributeCard() {
  HokmTableView& view = View();
  view.ShowTrump({});
  view.ShowDeck(rules::deckSize);
  view.ChangeKingImage(game_.table.hakem);
  co_await Seconds(2);
  // Kept as a member before Happen runs, because the save made there records this deck for a later
  // replay.
  deck_ = NewDeck();
  co_await Happen(game_.Deal(deck_));
}

// A prepared deal fixes the whole deck at once. Otherwise the dealer chooses the first cards now,
// and MoveSeat has the stock arranged once the trump is known.
rules::Cards HokmTable::NewDeck() {
  const int hakem = game_.table.hakem;
  if (!HasPreparedDeal()) return dealer_.FirstCards(hakem, GetFavour(), Chance());
  const std::vector<int>& chances = GameManager::instance->currentGameModeInfo->includeChances;
  return DeckOf(rules::PickDeal(PreparedDeals(), chances, Chance()).cardsIndex, hakem);
}

// Asked when the deck is made and again after the trump is named. Both answers have to agree
// within a hand, or a prepared deck would have its stock rearranged. The highest level still
// counts: with a limit of 5, level 5 gets prepared deals.
bool HokmTable::HasPreparedDeal() const {
  const GameManager& manager = *GameManager::instance;
  return manager.Level() <= manager.OfflineMaxLevelAi() || manager.isLuckyMan;
}

Favour HokmTable::GetFavour() const {
  const GameManager& manager = *GameManager::instance;
  const OfflineGameModeInfo& map = *manager.currentGameModeInfo;
  return {map.randomDef, map.randomAi, map.chanceToDef, manager.isLucky};
}

Routine HokmTable::MoveSeat(int seat) {
  HokmTableView& view = View();
  const bool namesTrump = game_.table.phase == Phase::Trump;
  view.ShowTurn(seat);
  Move move;
  if (view.Seat(seat).isBot) {
    const std::string& name = view.Seat(seat).name;
    if (namesTrump) view.ShowTableNews(name + " names the trump", name + " حکم را انتخاب می‌کند");
    co_await Seconds(namesTrump ? static_cast<float>(Chance().Range(2, 5)) : Chance().Range(0.5f, 1.0f));
    move = AiMove(game_, seat, Chance());
  } else {
    co_await LetPlayerChoose();
    // LetPlayerChoose returns with a move in `chosen_`, so it can be read unchecked. Emptying it
    // makes the player's next turn wait for a new tap.
    move = *std::exchange(chosen_, {});
  }
  // Has to happen before Apply deals the rest of the stock. The new order is also copied over the
  // end of `deck_`, so that a replay deals the same cards: a stock of 32 fills places 20 to 51 of
  // a 52-card deck.
  if (namesTrump && !HasPreparedDeal()) {
    dealer_.ArrangeStock(game_, std::get<ChooseTrump>(move).trump, GetFavour(), Chance());
    std::ranges::copy(game_.stock, deck_.end() - static_cast<std::ptrdiff_t>(game_.stock.size()));
  }
  co_await Happen(game_.Apply(seat, move));
}

Routine HokmTable::LetPlayerChoose() {
  HokmTableView& view = View();
  if (chosen_) co_return;  // he was quicker than the cards on their way
  if (game_.table.phase == Phase::Trump) {
    view.SetHokmChoice(game_.hands[0]);
  } else {
    AudioManager::instance->YourTrun();
    if (!rules::CanIPlay(game_.hands[0], game_.table.trick)) {
      view.CheckAvaiableCards(rules::LegalCards(game_.hands[0], game_.table.trick));
    }
  }
  // The choice comes from outside this routine: a tap fills `chosen_` through ChoiceHokm or
  // PlayHokmCard.
  co_await Until([this] { return chosen_.has_value(); });
  view.hokmChoice->SetActive(false);
  view.SetCardsColor();
}

// Asks the rules about the move for seat 0 and drops it silently if they refuse, as on a tap
// outside the choice of trump.
void HokmTable::ChoiceHokm(int suit) {
  const Move move = ChooseTrump{static_cast<rules::Trump>(suit)};
  if (!game_.IsLegal(0, move)) return;
  chosen_ = move;
  AudioManager::instance->PlayAudioEffect(AudioManager::instance->hokmChoise);
}

// Answers false when the player can't act now: in another phase, on another seat's turn, or with a
// move already waiting. A card that breaks the rules still gives true, because the tap has been
// dealt with by the error message. `game_` runs ahead of the view, so a tap can count while the
// previous card is still moving.
bool HokmTable::PlayHokmCard(Card& card) {
  if (game_.table.phase != Phase::Play || game_.table.turn != 0 || chosen_) return false;
  const Move move = PlayCard{rules::Card::At(card.index)};
  if (game_.IsLegal(0, move)) {
    chosen_ = move;
  } else {
    UIManager::instance->OpenErrorPanel("You Dont Play This Card", "کارت اشتباهی را انتخاب کرده اید");
    AudioManager::instance->PlayAudioEffect(AudioManager::instance->dontPlay);
    View().PointOutLed();
  }
  return true;
}

// --- What happened ---

Routine HokmTable::Happen(Events events) {
  // `game_` already contains these events. Counting and saving come before Show, which may take
  // seconds, so a game closed during the animation resumes with the move made.
  Count(events);
  if (!View().isSyncing) SaveHokm();
  co_await Show(std::move(events));
}

void HokmTable::Count(const Events& events) {
  GameManager& manager = *GameManager::instance;
  for (const Event& event : events) {
    if (const auto* hand = std::get_if<HandEnded>(&event)) {
      manager.CountHand(hand->team == 0);
      if (!manager.IsFirstOfflineHokmEndGASend()) {
        EventUtil::SendEvent("First_Offline_Hokm_Game_Ended");
        manager.SetFirstOfflineHokmEndGASend();
      }
      // The points decide here, not the `kot` flag: a won hand worth fewer than three leaves this
      // count as it is.
      if (hand->team == 0 && hand->points == 3) manager.SetHkot(manager.Hkot() + 1);
    } else if (const auto* over = std::get_if<GameOver>(&event)) {
      manager.SettleGame(over->team == 0);
    }
  }
}

void HokmTable::SaveHokm() const {
  // A finished game writes no new round, but the preferences are still saved below.
  if (OfflineGameHelper::IsSyncingEnabled() && game_.table.phase != Phase::Over) {
    OfflineRoomManager::SetRoomRoundData(ToRecord(game_, deck_, dealer_.DrawsOfHand()));
    OfflineGameHelper::SetOfflineLeaveWarningRejoin(true);
  }
  Preferences::Save();  // at once: what was seen on the table is not taken back
}

// Plays the events one after another, each waiting for the one before. `events` must not be empty,
// because its last entry is read at the end.
Routine HokmTable::Show(Events events) {
  HokmTableView& view = View();
  GameManager& manager = *GameManager::instance;
  for (const Event& event : events) {
    if (const auto* dealt = std::get_if<CardsDealt>(&event)) {
      co_await view.SetupCards(dealt->seat, dealt->cards);
    } else if (const auto* chosen = std::get_if<TrumpChosen>(&event)) {
      view.ShowTrump(chosen->trump);
    } else if (const auto* played = std::get_if<rules::CardPlayed>(&event)) {
      view.PutOnTable(*played);
      // `game_` is already past this event, so the trump has to stay set even after the last card
      // of a hand.
      const bool isTrumpAce = played->card.value == rules::ace && rules::IsTrump(played->card, *game_.table.trump);
      if (isTrumpAce || (played->kind == rules::PlayKind::Cut && played->holdsTrick)) view.ShakeTable();
    } else if (const auto* taken = std::get_if<rules::TrickTaken>(&event)) {
      view.ShowTurn({});
      co_await view.Pause(1);
      co_await view.MoveWinnerCards(taken->seat);
      // Tricks are counted here by seat, as the events are shown, because `game_` may be further
      // on. EndDeal sets the counts back to 0.
      view.ShowTricks(taken->seat, ++seatTricks_[static_cast<std::size_t>(taken->seat)]);
    } else if (const auto* ended = std::get_if<HandEnded>(&event)) {
      manager.gameOn = false;
      co_await EndHand(*ended);
    }
  }
  // A deal can end twice in a hand: after the first cards, when the trump is still to be named,
  // and after the rest.
  if (std::holds_alternative<CardsDealt>(events.back())) co_await EndDeal();
}

// The phase tells the two deals apart. After the first cards the hand is just sorted; once play
// can begin, the deck goes, the other hands are tucked away and `gameOn` is set.
Routine HokmTable::EndDeal() {
  HokmTableView& view = View();
  const bool isWhole = game_.table.phase == Phase::Play;
  view.Sort(isWhole);
  co_await view.Pause(isWhole ? 1 : 0.5f);
  if (!isWhole) co_return;
  view.ShowDeck(0);
  view.TuckHands();
  seatTricks_ = {};
  GameManager::instance->gameOn = true;
}

Routine HokmTable::EndHand(HandEnded hand) {
  HokmTableView& view = View();
  const bool isOurs = hand.team == 0;
  // The pieces join into one line: a kot worth 2 for the player's team reads "Our hand: kot! +2".
  const std::string gain = (hand.kot ? " kot! +" : " +") + std::to_string(hand.points);
  const std::string gainFa = (hand.kot ? " کُت! +" : " +") + std::to_string(hand.points);
  view.ShowTableNews((isOurs ? "Our hand:" : "Their hand:") + gain,
                     (isOurs ? "دست برای ما:" : "دست برای حریف:") + gainFa);
  co_await view.MoveToScores(hand.team, game_.table.tricks[static_cast<std::size_t>(hand.team)], game_.table.points);
  co_await view.Pause(1.5f);
  // Clearing waits until the news has been up for a while, since ClearTable hides it too. PlayOn
  // deals the next hand onto the emptied table.
  view.ClearTable();
  view.ClearHands();
  view.ClearWinCardsPlace();
}

}  // namespace veloria
