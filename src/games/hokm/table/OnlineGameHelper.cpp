/*
 * Shows an online game of Hokm and sends the player's choices to it. Begin prepares the table and
 * starts the draw of the hakem. After that, Show starts ShowAll for the events that come in, which
 * plays them and ends in ShowNext, where the turn and its clock are set. Offer opens the choice
 * that fits the phase, and Withdraw closes it. Seat 0 is the player's own, unless isVisitor_ is
 * set; then nothing is asked of them there.
 */
#include "games/hokm/table/OnlineGameHelper.h"

#include "base/AtStart.h"
#include "base/Json.h"
#include "games/hokm/match/MatchHokm.h"
#include "games/hokm/table/HokmDeeds.h"
#include "games/hokm/table/HokmDuel.h"
#include "games/hokm/table/HokmTableView.h"
#include "games/rules/Pauses.h"
#include "games/table/cards/Card.h"
#include "games/table/online/OnlineGames.h"
#include "player/economy/Economy.h"

namespace veloria {

using namespace rules::hokm;

VELORIA_COMPONENT(OnlineGameHelper)

VELORIA_AT_START {
  // The same helper serves the room for four and the one for two; what differs between them is
  // decided later by the phases of the game.
  OnlineGames::Register([](Online& online) {
    for (const char* const room : {"FourPlayerStandardRoom", "DuelRoom"}) {
      OnlineGameHelper::Join<OnlineGameHelper, OnlineHokm>(online, room, models::MapType::Hokm);
    }
  });
  // Matches use the same rooms and table, but follow the game through MatchHokm and also need the
  // rooms of the match.
  MatchGames::Register([](Online& online, matches::MatchRoom& rooms) {
    for (const char* const room : {"FourPlayerStandardRoom", "DuelRoom"}) {
      OnlineGameHelper::Join<OnlineGameHelper, matches::MatchHokm>(online, rooms, room, models::MapType::Hokm);
    }
  });
}

namespace {

// Whether this is the player's first online game. It is counted as soon as it begins.
bool IsFirstOnline() {
  // Adds up lost and won games over all maps. The present game is in the sum already, so a
  // newcomer has 1 here; one lost and one won make 2, which is no longer the first.
  int games = 0;
  for (const Json& counts : {Economy::LoseOnline(), Economy::WinOnline()}) {
    for (const auto& [map, count] : counts.Members()) games += count.As<int>();
  }
  return games <= 1;
}

}  // namespace

// --- The table ---

void OnlineGameHelper::Begin(const HokmScreen::Start& start, Turn turn) {
  HokmTableView& view = Table();
  const auto& map = games_->Info();
  view.deck = StandardDeck();
  if (map && map->mapType == models::MapType::HokmThree) view.deck.Wear(skinOfThree);
  SetTable(start.players);
  view.playCard = [this](Card& card) { return PlayCardInRoom(card); };
  view.chooseTrump = [this](rules::Trump trump) {
    // The callbacks stay in the view, so a tap can come when there is no game; it is then dropped.
    if (game_) game_->Play(ChooseTrump{trump});
  };
  view.wantCard = [this](bool first) {
    if (game_) game_->Play(WantCard{first});
  };
  view.SetMainScore({});
  // Has to be set before Open starts, which reads it to decide about the lesson.
  isVisitor_ = start.isVisitor;
  isOffered_ = false;
  showing_ = StartRoutine(Open(start.draws, std::move(turn)));
}

// Shows how the cards decide who becomes the hakem. The server waits until this animation is over before it asks for
// the trump.
Routine OnlineGameHelper::Open(std::vector<rules::Play> draws, Turn turn) {
  // Without draws there is nothing to show. The turn isn't read here, but as a parameter it lives
  // as long as the routine does.
  if (draws.empty()) co_return;
  HokmTableView& view = Table();
  const int points = game_->GetGame().settings.winCondition;
  // The lesson is for players in their first online game, not for visitors, and is left out if a
  // single point wins.
  view.lesson->SetActive(points > 1 && !isVisitor_ && IsFirstOnline());
  view.TellGoal(points);
  co_await Seconds(rules::pauses::goalIsRead);
  view.ShowDeck(rules::deckSize);
  co_await view.ChoiceHakem(std::move(draws));
  view.lesson->SetActive(false);
}

void OnlineGameHelper::ShowNewcomers(const std::vector<models::RoomOnlinePlayer>& players) {
  OnlineCardTableHelper::ShowNewcomers(players);
  // The sentence about the hakem still names the computer player whose seat a friend may have taken.
  const auto& table = game_->GetGame().table;
  // Nobody is told to wait for themselves: the sentence is left out if the player at seat 0 names
  // the trump, but a visitor sees it for that seat too.
  if (table.phase == Phase::Trump && (table.turn != 0 || isVisitor_)) Table().TellHakem(table.turn);
}

// --- What happened ---

void OnlineGameHelper::Show(const Game& game, const Events& events, Turn turn) {
  // Counts the deeds right away, so that they don't depend on the animation coming to its end.
  if (CountsDeeds()) CountHokm(game.table, events);
  showing_ = StartRoutine(ShowAll(game, events, std::move(turn)));
}

// Takes copies of the game and the events, since the routine goes on after the caller's references
// may have gone.
Routine OnlineGameHelper::ShowAll(Game game, Events events, Turn turn) {
  HokmTableView& view = Table();
  // Stops the clock of the last turn during the animations; ShowNext starts it anew.
  StopTime();
  const bool isPast = UpdateSyncing();
  const Phase phase = game.table.phase;
  view.isSilent = phase != Phase::Deal && phase != Phase::Trump && phase != Phase::Over;
  if (phase == Phase::Trump) {
    // Must come before the events are shown, because it clears the hands into which they deal the
    // first cards.
    view.StartHand(game.table);
    co_await Seconds(isPast ? 0 : rules::pauses::hokmHandBegins);
  }
  // Has to be set before Show, which lays these cards out if the events end the hand.
  view.leftCards = game.hands;
  co_await view.Show(std::move(events), game.table);
  ShowNext(game);
}

void OnlineGameHelper::ShowNext(const Game& game) {
  HokmTableView& view = Table();
  const Phase phase = game.table.phase;
  if (phase == Phase::Deal || phase == Phase::Over) return view.ShowTurn({});
  int turn = game.table.turn;
  if (phase == Phase::Trump) {
    if (turn != 0 || isVisitor_) view.TellHakem(turn);
  } else if (phase == Phase::Remove) {
    // Counts the cards that the player has still to discard in the two-player game; both players discard at the same
    // time.
    const int kept = game.table.hakem == 0 ? 2 : 3;
    // The hakem keeps 2 cards and the other player 3. A hakem at seat 0 with 5 cards has 5 - 2 = 3
    // left to discard, and with 4 cards 2.
    const int left = static_cast<int>(game.hands[0].size()) - kept;
    if (!isVisitor_) view.duel->ShowRemoveCardUI(5 - kept, left);
    // As long as the near player has cards to discard, the clock runs at seat 0, whatever turn the
    // table names.
    if (left > 0) turn = 0;
  } else if (phase == Phase::Choose) {
    view.duel->Give2PlayersCard(game, turn == 0 && !isVisitor_);
  }
  view.ShowTurn(turn);
  // Follows ShowTurn, so that the sign is gone in the end in all phases but Play.
  if (phase != Phase::Play) view.yourTurn->SetActive(false);
  StartTime(turn, {core_->settings.turnTime});
}

// --- The player's own moves ---

void OnlineGameHelper::Offer() {
  HokmTableView& view = Table();
  const Game& game = game_->GetGame();
  // Also covers the phase Remove, which has no case below: tapping a card is all it takes there,
  // and PlayCardInRoom makes a discard of it.
  view.takesCards = true;
  switch (game.table.phase) {
    case Phase::Trump:
      return view.SetHokmChoice(game.hands[0], game.settings.haveModes);
    case Phase::Choose:
      view.PlayTurnSound();
      return view.duel->OfferPair(true);
    case Phase::Play:
      return view.AskForCard(game.hands[0], game.table.trick);
    default:
      return;
  }
}

// Closes both kinds of choice without asking for the phase, which may have moved on since Offer.
void OnlineGameHelper::Withdraw() {
  HokmTableView& view = Table();
  view.HideHokmChoice();
  view.duel->OfferPair(false);
  view.SetCardsColor();
}

bool OnlineGameHelper::PlayCardInRoom(const Card& card) {
  // As in the offline game, false means that the tap is no move now, and true that it was
  // answered, even by a refusal.
  if (!HasMoves()) return false;
  const Phase phase = game_->GetGame().table.phase;
  const bool isRemoved = phase == Phase::Remove;
  if (!isRemoved && phase != Phase::Play) return false;
  const rules::Card played = rules::Card::At(card.index);
  // Both kinds are wrapped in Move because the two branches of the condition need one common type.
  if (game_->Play(isRemoved ? Move(RemoveCard{played}) : Move(PlayCard{played}))) return true;
  Table().RefuseCard();
  return true;
}

}  // namespace veloria
