/*
 * Draws the Shelem table and turns the events of a move into animations, messages and scores. Show
 * goes through the events in order and waits after many of them, so the pace of the game is set
 * here. A hand runs from StartHand through EndDeal, GiveTableCards and RemoveCard to EndHand. The
 * flag takesCards is on from the moment the hakem has the table cards until the hand ends. Scores
 * are kept by team number and turned round so that the own team comes first.
 */
#include "games/shelem/table/ShelemTableView.h"

#include "engine/Describe.h"
#include "games/rules/Pauses.h"
#include "games/shelem/table/ShelemUiHelper.h"
#include "games/table/cards/Card.h"
#include "games/table/cards/TurnPlace.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using namespace rules::shelem;

VELORIA_COMPONENT(ShelemTableView)

namespace {

namespace pauses = rules::pauses;

// Moves a card to a position on the table that the scene file defines, with the angle and size given there.
void Lay(Card& card, const Object& place) {
  card.target = place.LocalPosition().Xy();
  card.rot = place.LocalEuler().z;
  card.scale = place.LocalScale().Xy();
}

}  // namespace

void ShelemTableView::Describe(Type& type) {
  TrickTableView::Describe(type);
  VELORIA_FIELDS(ShelemTableView, shelemUiHelper, tableCards, firstHandTables, localRemoveCardGrid,
                 localFirstHandTables);
}

// Covers bidding and discarding, the two choices that have their own panel; playing a card to a
// trick doesn't count.
bool ShelemTableView::IsChoiceOpen() const {
  return shelemUiHelper->obligationPanel->IsShown() || localRemoveCardGrid->IsShown();
}

void ShelemTableView::Clear() {
  TrickTableView::Clear();
  StartHand();
  shelemUiHelper->endRoundPanel->SetActive(false);
  shelemUiHelper->ClearScores();
}

// Updates the names in the list of played hands: a player may leave, or come back, while the list is open.
void ShelemTableView::Update() {
  if (shelemUiHelper->endRoundPanel->IsActive()) shelemUiHelper->SetPlayers(*this);
}

void ShelemTableView::PassTurn(std::optional<int> seat) {
  // The suit of the first card in each hand becomes the trump. The player is told so when it is they who play this
  // card.
  yourTurn->Get<TurnPlace>().leadsTrump = !IsTrumpNamed();
  TrickTableView::PassTurn(seat);
  // Hides the sign for the player's turn until the hakem has taken the table cards, and also while
  // the discard grid is shown.
  if (!takesCards || localRemoveCardGrid->IsActive()) yourTurn->SetActive(false);
}

void ShelemTableView::Ask(const Game& game) {
  const Table& table = game.table;
  if (table.phase == Phase::PlayCard) return AskForCard(game.hands[0], table.trick);
  if (table.phase == Phase::Obligation) shelemUiHelper->SetAvailableObligate(table.bid);
  // The winner of the bidding discards four cards in a row, but the sound for their turn is played only before the
  // first one.
  if (table.played.empty()) PlayTurnSound();
}

// Clears what belongs to a single hand. The list of played hands and the total scores stay, so
// Clear removes the list itself when a whole game is put away.
void ShelemTableView::StartHand() {
  takesCards = false;
  trickCards->DestroyChildren();
  tableCards->DestroyChildren();
  ClearHands();
  ClearTricks();
  ShowTrump({});
  DisableObligations();
  for (const int seat : Seats()) Seat(seat).kingImage->SetActive(false);
  localRemoveCardGrid->SetActive(false);
  shelemUiHelper->HideObligationPanel();
  shelemUiHelper->SetCurrentRoundScore(0, 0);
  shelemUiHelper->ShowObligateScore({});
}

// --- Events ---

Routine ShelemTableView::Show(Events events, Table table) {
  // The table is the state after all these events, not after each one. Scores, trump and the
  // number of played cards are therefore already final while the first event is shown.
  for (const Event& event : events) {
    if (const auto* dealt = std::get_if<CardsDealt>(&event)) {
      co_await SetupCards(dealt->seat, IndexesOf(dealt->cards));
    } else if (const auto* bid = std::get_if<Obligated>(&event)) {
      shelemUiHelper->ShowCurrentObligate(*Seat(bid->seat).basePlayer, bid->value, !isSyncing);
      co_await Pause(bid->value == shelemBid ? pauses::shelemIsSeen : pauses::bidIsSeen);
    } else if (std::holds_alternative<Redealt>(event)) {
      ShowTableNews({.fa = "کسی نخواند: پخش دوباره", .en = "Nobody bids: a new deal"});
      co_await Pause(pauses::redealIsRead);
    } else if (const auto* taken = std::get_if<TableCardsTaken>(&event)) {
      co_await GiveTableCards(*taken);
    } else if (const auto* removed = std::get_if<rules::CardRemoved>(&event)) {
      // The discards are counted in table.played, which already includes this card: after the
      // first one the size is 1, which gives place 0, and after the fourth it is 4, which gives
      // place 3.
      RemoveCard(*removed, static_cast<int>(table.played.size()) - 1);
      co_await Pause(pauses::cardIsPutAway);
    } else if (const auto* played = std::get_if<rules::CardPlayed>(&event)) {
      ShowPlay(*played, *table.trump);
      // The suit of the first played card becomes the trump. The trump is announced only when that card lies on the
      // table, so that the message doesn't cover it.
      if (!IsTrumpNamed()) ShowTrump(*table.trump);
    } else if (const auto* trick = std::get_if<rules::TrickTaken>(&event)) {
      co_await ShowTaken(trick->seat);
      localRemoveCardGrid->SetActive(false);
    } else if (std::holds_alternative<PointsTaken>(event)) {
      // Shows the sums from the table instead of adding the points of the event, so repeating an
      // event can't count points twice.
      ShowRoundScores(table.roundScores);
    } else if (const auto* ended = std::get_if<HandEnded>(&event)) {
      co_await EndHand(*ended, table.totalScores);
    } else if (const auto* over = std::get_if<GameOver>(&event); over && over->isByDifference) {
      ShowTableNews({.fa = "پایان با اختلاف امتیاز", .en = "Decided by score difference"});
      co_await Pause(2);
    }
  }
  // Runs once for a whole deal, since the hands arrive as several CardsDealt events in one list. A
  // list that ends with another event doesn't lay the table cards.
  if (std::holds_alternative<CardsDealt>(events.back())) co_await EndDeal();
}

Routine ShelemTableView::EndDeal() {
  Sort(true);
  for (const Ref<Object>& place : firstHandTables) {
    // The index -1 stands for a card whose face isn't known yet. GiveTableCards finds these cards
    // below tableCards and gives them their faces if the player is the hakem.
    Card& card = DealCard(*tableCards, -1, false);
    Lay(card, *place);
    card.speed = 10;
    PlayCardSound(card);
    co_await Pause(pauses::widowCardIsLaid);
  }
  ShowDeck(0);
  TuckHands();
  co_await Pause(pauses::handIsSorted);
}

Routine ShelemTableView::GiveTableCards(TableCardsTaken taken) {
  DisableObligations();
  ShowTurn({});
  ChangeKingImage(taken.hakem);
  shelemUiHelper->ShowObligateScore(rules::TeamOf(taken.hakem) == OwnTeam(), taken.bid);
  const CardPlayer& hakem = Seat(taken.hakem);
  // Stays empty for a Shelem bid, so that the messages put the word in place of the number. A bid
  // of 120 gives "You are hakem: 120", a Shelem bid "You are hakem: Shelem".
  const std::string bid = taken.bid == shelemBid ? "" : " " + std::to_string(taken.bid);
  if (hakem.index == 0 && ShowsHand()) {
    ShowTableNews(
        {.fa = "شما حاکمید:" + (bid.empty() ? " شلم" : bid), .en = "You are hakem:" + (bid.empty() ? " Shelem" : bid)});
  } else {
    ShowTableNews({.fa = hakem.name + " حاکم است:" + (bid.empty() ? " شلم" : bid),
                   .en = hakem.name + " is hakem:" + (bid.empty() ? " Shelem" : bid)});
  }
  co_await Pause(pauses::hakemIsRead);
  const std::vector<Card*> cards = tableCards->AllBelow<Card>();
  // The list is made before the loop, because each card leaves tableCards when it gets its new
  // parent. The references are checked again at every step, since a card may be gone after a
  // pause.
  std::vector<Ref<Card>> waiting(cards.begin(), cards.end());
  for (std::size_t i = 0; i < waiting.size(); ++i) {
    if (!waiting[i]) continue;
    Card& card = *waiting[i];
    card.GetObject().SetParent(&hakem.hand->GetObject());
    card.speed = 4;
    // Only the hakem's own screen turns the cards up, and only as many as the event names. For
    // everybody else they slip into the hand face unknown.
    if (hakem.index == 0 && ShowsHand() && i < taken.cards.size()) {
      const int index = taken.cards[i].Index();
      card.Init(index, deck.Face(index));
      card.TurnOver(false);
      hakem.hand->Settle();
    } else {
      TuckHands();
    }
    if (!isSyncing) AudioManager::instance->PlayRandomDealSound();
    co_await Pause(pauses::widowCardIsTaken);
  }
  co_await Pause(pauses::widowIsTaken);
  if (hakem.index == 0 && ShowsHand()) {
    Sort(true);
    localRemoveCardGrid->SetActive(true);
    co_await Pause(pauses::widowIsSorted);
  }
  // Set last, so that PassTurn doesn't show the sign for the turn while the cards are still on
  // their way.
  takesCards = true;
}

void ShelemTableView::RemoveCard(const rules::CardRemoved& removed, int place) {
  const bool isOwn = Seat(removed.seat).index == 0 && ShowsHand();
  Card& card = TakeFromHand(removed.seat, removed.card.Index(), *trickCards);
  // Only the winner of the bidding may see the cards that they discard, so for everybody else these cards lie face
  // down.
  if (!isOwn) card.ToggleBackCard(true);
  const auto& places = isOwn ? localFirstHandTables : firstHandTables;
  // The clamp keeps the place within the four positions even if the count of played cards doesn't
  // fit; -1, for example, becomes 0.
  Lay(card, *places.at(static_cast<std::size_t>(std::clamp(place, 0, 3))));
  Throw(card);
}

void ShelemTableView::ShowRoundScores(std::array<int, 2> taken) {
  const std::size_t own = static_cast<std::size_t>(OwnTeam());
  // Puts the own team first. With own team 1 and points of 40 and 125, the panel gets 125 and then
  // 40.
  shelemUiHelper->SetCurrentRoundScore(taken[own], taken[1 - own]);
}

// Announces the result of the team in hand.team, which made the bid, and then updates the scores.
// With results of 130 and 35, team 0 as bidder and as own team, the message is "We made the bid:
// 130"; a spectator reads "A" instead of "We".
Routine ShelemTableView::EndHand(HandEnded hand, std::array<int, 2> totals) {
  takesCards = false;
  const bool isOurs = hand.team == OwnTeam();
  const std::string result = std::to_string(hand.results[static_cast<std::size_t>(hand.team)]);
  const std::string outcome = hand.type == ScoreType::Positive ? " made the bid: "
                              : hand.type == ScoreType::Yasa   ? " lost twice the bid: "
                                                               : " lost the bid: ";
  const std::string outcomeFa = hand.type == ScoreType::Positive ? " گرفت: "
                                : hand.type == ScoreType::Yasa   ? " یاسا شد: "
                                                                 : " باخت: ";
  const std::string team = IsWatched() ? (isOurs ? "A" : "B") : isOurs ? "We" : "They";
  const std::string teamFa = IsWatched() ? "تیم " + team : isOurs ? "تیم ما" : "حریف";
  ShowTableNews({.fa = teamFa + outcomeFa + result, .en = team + outcome + result});
  co_await Pause(pauses::shelemResultIsRead);
  // The hand and the new totals must be in the panel before ShowEndRound opens it. SetTotals isn't
  // used here, because it would change the main score at the same time.
  shelemUiHelper->AddScoreItem(hand, OwnTeam());
  const std::size_t own = static_cast<std::size_t>(OwnTeam());
  shelemUiHelper->SetTotalScore(totals[own], totals[1 - own]);
  co_await shelemUiHelper->ShowEndRound();
  // The points light up only now, because the panel has covered them.
  SetMainScore(totals);
  // Only a team whose result isn't 0 is marked as having a changed score.
  ScoreUp({hand.results[0] != 0, hand.results[1] != 0});
}

void ShelemTableView::DisableObligations() {
  for (const int seat : Seats()) Seat(seat).basePlayer->ShowObligate(false);
}

void ShelemTableView::SetTotals(std::array<int, 2> totals) {
  SetMainScore(totals);
  const std::size_t own = static_cast<std::size_t>(OwnTeam());
  shelemUiHelper->SetTotalScore(totals[own], totals[1 - own]);
}

// Rebuilds the list from nothing, so it can be called again at each deal without doubling entries.
// Empty arguments give an empty list and totals of 0.
void ShelemTableView::SetScores(const std::vector<HandEnded>& hands, std::array<int, 2> totals) {
  shelemUiHelper->ClearScores();
  for (const HandEnded& hand : hands) shelemUiHelper->AddScoreItem(hand, OwnTeam());
  SetTotals(totals);
}

}  // namespace veloria
