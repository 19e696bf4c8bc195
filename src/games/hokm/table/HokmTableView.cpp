/*
 * Turns the events of a Hokm game into cards, sounds and messages at the table, and passes the
 * player's choice of a trump back through a callback. Show takes a list of events in order and
 * waits for the longer animations before it goes on to the next event. Two things last from one
 * call to a later one. ChoiceHakem leaves a note that the crown has fallen, which the next
 * ShowHakem uses up. And leftCards has to be filled before a Show whose events end the hand, since
 * CardsUp takes the cards from there.
 */
#include "games/hokm/table/HokmTableView.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Translation.h"
#include "games/hokm/table/HokmDuel.h"
#include "games/rules/Pauses.h"
#include "games/table/cards/Card.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using namespace rules::hokm;

VELORIA_COMPONENT(HokmTableView)

namespace {

namespace pauses = rules::pauses;

// SetHokmChoice uses the number of a suit as the index here and looks up a button of that name, so
// the order has to match the numbers of the suits.
constexpr std::array suitPictures = {"heart", "spade", "club", "diamond"};

}  // namespace

void HokmTableView::Describe(Type& type) {
  TrickTableView::Describe(type);
  VELORIA_FIELDS(HokmTableView, hokmChoice, hokmChoiceNew, lesson, duel, ownTricks, otherTricks);
  VELORIA_OPERATIONS(HokmTableView, ChoiceHokm);
}

void HokmTableView::Clear() {
  TrickTableView::Clear();
  HideHokmChoice();
  lesson->SetActive(false);
  // Forgets the cards of an abandoned hand, and below also the crown. Otherwise the next game
  // could lay out old cards, or skip the picture of its first hakem.
  leftCards = {};
  duel->Clear();
  isHakemDrawn_ = false;
}

void HokmTableView::TellHakem(int seat) {
  const std::string& name = Seat(seat).name;
  ShowTableNews({.fa = name + " حکم را انتخاب می‌کند", .en = name + " names the trump"});
}

void HokmTableView::StartHand(const Table& table) {
  for (const Ref<Object>& place : {trickCards, tmpPlaces, wonCards}) place->DestroyChildren();
  ClearHands();
  duel->Clear();
  ClearTricks();
  SetMainScore(table.points);
  ShowTrump({});
  // Until a trump is named, the hand is sorted as for ASaras. Without this line the order of the
  // last hand's trump would stay in place.
  SortFor(rules::Trump::ASaras);
  ShowDeck(rules::deckSize);
  ShowHakem(table.hakem);
}

void HokmTableView::ShowHakem(int seat) {
  // Reads the flag and clears it in one step: the first call after ChoiceHakem leaves the crown
  // where it has fallen, and later calls move it.
  if (!std::exchange(isHakemDrawn_, false)) ChangeKingImage(seat);
}

void HokmTableView::SortFor(rules::Trump trump) {
  // Swaps the card's plain value within its index for its value under this trump. The card so
  // stays among its suit, and one whose value rises by one moves up one place. The trump is
  // captured by value because the function stays in the deck after this call.
  deck.place = [trump](int index) {
    const rules::Card card = rules::Card::At(index);
    return index - card.value + rules::GetValue(card, trump);
  };
}

// --- Events ---

Routine HokmTableView::Show(Events events, Table table) {
  for (const rules::hokm::Event& event : events) {
    if (const auto* dealt = std::get_if<CardsDealt>(&event)) {
      co_await SetupCards(dealt->seat, IndexesOf(dealt->cards));
    } else if (const auto* chosen = std::get_if<TrumpChosen>(&event)) {
      Play(AudioManager::instance->hokmChoice);
      ShowTrump(chosen->trump);
      SortFor(chosen->trump);
    } else if (const auto* removed = std::get_if<CardRemoved>(&event)) {
      co_await duel->RemoveCard(*removed);
    } else if (const auto* pair = std::get_if<PairTaken>(&event)) {
      co_await duel->ChooseCard(*pair);
    } else if (const auto* played = std::get_if<CardPlayed>(&event)) {
      // The trump comes from the table as it is after the last event, so it must still be set
      // there even if the same list also ends the hand.
      ShowPlay(*played, *table.trump);
    } else if (const auto* taken = std::get_if<TrickTaken>(&event)) {
      co_await ShowTaken(taken->seat);
    } else if (const auto* ended = std::get_if<HandEnded>(&event)) {
      takesCards = false;
      co_await EndHand(*ended, table);
    }
  }
  // Only the last event tells whether a deal has just come to a stop, so the list must not be
  // empty. Cards taken in pairs end the deal only once the phase has moved on to Play.
  const bool hasDealt = std::holds_alternative<CardsDealt>(events.back());
  const bool hasChosen = std::holds_alternative<PairTaken>(events.back());
  if (hasDealt || (hasChosen && table.phase == Phase::Play)) co_await EndDeal(table.phase == Phase::Play);
}

void HokmTableView::ShowTeamTricks(int team, int tricks) {
  ShowCount(team == OwnTeam() ? *ownTricks : *otherTricks, tricks);
}

Routine HokmTableView::EndDeal(bool isWhole) {
  Sort(isWhole);
  co_await Pause(pauses::handIsSorted);
  // After a partial deal the hand is just sorted, and the deck stays on the table for the cards to
  // come. Only a whole deal lets the player tap cards.
  if (!isWhole) co_return;
  ShowDeck(0);
  TuckHands();
  ClearTricks();
  takesCards = true;
}

Routine HokmTableView::EndHand(HandEnded hand, Table table) {
  // A kot for 2 points reads " round: kot, 7 to 0! +2" after the team, and a plain win of 1 point
  // reads " round: +1".
  const std::string gain = (hand.kot ? " kot, 7 to 0! +" : " +") + std::to_string(hand.points);
  const std::string gainFa = (hand.kot ? " کُت، 7 بر 0! +" : " +") + std::to_string(hand.points);
  ShowTableNews({.fa = "این دور برای " + NameOf(hand.team).fa + afterName + ":" + gainFa,
                 .en = Whose(hand.team) + " round:" + gain});
  co_await MoveToScores(hand.team, table.tricks[static_cast<std::size_t>(hand.team)], hand.kot, table.points);
  co_await CardsUp();
  co_await GatherCards();
  ClearTricks();
}

Routine HokmTableView::CardsUp() {
  // Takes the cards out of the field, so that they are laid out once at most. Seat 0's list stands
  // for all: if it is empty, no seat shows any cards.
  const std::array<rules::Cards, 4> hands = std::exchange(leftCards, {});
  if (isSyncing || hands[0].empty()) {
    co_await Pause(pauses::noneIsLeft);
    co_return;
  }
  // Lays the remaining cards face up in front of their seats, so far apart that the corner of each can be read.
  constexpr float step = 36, side = 130, inFront = 156;
  for (const int seat : Seats()) {
    const CardPlayer& player = Seat(seat);
    if (player.index == 0 && ShowsHand()) continue;
    rules::Cards cards = hands[static_cast<std::size_t>(seat)];
    std::ranges::sort(cards);
    // Centres the row: four cards start at 3 * 36 / 2 = 54 and go on to 18, -18 and -54. For an
    // empty list the number means nothing, but then the loop below doesn't run.
    float place = static_cast<float>(cards.size() - 1) * step / 2;
    const Vec2 from = player.basePlayer->GetObject().Position().Xy();
    for (const rules::Card left : cards) {
      Card& card = NewCard(*tmpPlaces, left.Index(), true);
      card.GetObject().SetPosition(from);
      card.GetObject().SetLocalScale(0.1f);
      card.scale = {0.45f, 0.45f};
      // Players with an even index get a horizontal row between their seat and the middle. The
      // others get a column beside the middle, with the cards turned by a quarter.
      if (player.index % 2 == 0) {
        card.target = {-place, from.y + (player.index == 0 ? inFront : -inFront)};
      } else {
        card.target = {player.index == 1 ? side : -side, feltMiddle.y + place};
        card.rot = player.index == 1 ? 90 : -90;
      }
      place -= step;
      Play(AudioManager::instance->zing);
      co_await Seconds(pauses::leftCard);
    }
  }
  co_await CountCardsUp();
}

Routine HokmTableView::MoveToScores(int team, int tricks, bool isKot, std::array<int, 2> points) {
  // While the table catches up, the flight is skipped, but the lines after this block still clear
  // the cards and set the points.
  if (!isSyncing) {
    const Text& score = team == OwnTeam() ? *mainScoreALb : *mainScoreBLb;
    for (int i = 0; i < tricks; ++i) {
      Card& card = NewCard(*wonCards, -1, false);
      // Lets the cards come from both partners in turn: for team 1 at four seats from 1, 3, 1, 3.
      // With two seats the remainder leads back to seat 1 each time.
      const CardPlayer& seat = Seat((team + 2 * (i % 2)) % SeatCount());
      card.GetObject().SetPosition(seat.basePlayer->GetObject().Position());
      card.GetObject().SetLocalScale(0.1f);
      card.scale = {0.4f, 0.4f};
      // Spreads the cards evenly about the middle, 40 apart: seven tricks run from -120 to 120.
      card.target = feltMiddle + Vec2(static_cast<float>(i * 40 - tricks * 20 + 20), 0);
      Play(AudioManager::instance->zing);
      co_await Seconds(pauses::wonTrick);
    }
    co_await Seconds(pauses::wonTricksAreSeen);
    for (Card* card : wonCards->AllBelow<Card>()) {
      // The target counts from the parent wonCards, so the parent's position is taken off the
      // score's.
      card->target = (score.GetObject().Position() - wonCards->Position()).Xy();
      card->scale = {0.22f, 0.22f};
      co_await Seconds(pauses::wonTrick);
    }
    co_await Seconds(pauses::lastTrickLands);
    ScoreUp({team == 0, team == 1});
    if (isKot) Strike(score.GetObject().Position(), Blow::Shines);
  }
  wonCards->DestroyChildren();
  SetMainScore(points);
}

// --- The hakem and the trump ---

Routine HokmTableView::ChoiceHakem(std::vector<rules::Play> draws) {
  TellToDo(
      {.fa =
           "اولین آس حاکم را مشخص می‌کند،\nو حاکم، حکم را انتخاب می‌کند",
       .en = "The first ace makes the hakem,\nwho names the trump"});
  for (const rules::Play& draw : draws) {
    const Object& place = *Seat(draw.seat).cardPlace;
    Card& card = DealCard(*tmpPlaces, draw.card.Index(), false);
    card.target = place.LocalPosition().Xy();
    card.scale = place.LocalScale().Xy();
    card.rot = static_cast<float>(World::Get().random.Range(-20, 20));
    AudioManager::instance->PlayRandomHokmSound();
    co_await Seconds(0.1f);
    card.TurnOver(false);
    // Each draw takes hakemsCard seconds in all, of which 0.1 have passed before the card turned.
    co_await Seconds(pauses::hakemsCard - 0.1f);
  }
  // The crown falls while the ace lies there that has decided.
  ChangeKingImage(draws.back().seat);
  isHakemDrawn_ = true;
  co_await Seconds(pauses::LookingAtAce(static_cast<int>(draws.size())));
  EndTableNews();
  co_await GatherCards();
}

void HokmTableView::ChoiceHokm(int suit) {
  // Does nothing as long as no game has set the callback. The button's number is used directly as
  // a rules::Trump, so the two must agree.
  if (chooseTrump) chooseTrump(static_cast<rules::Trump>(suit));
}

void HokmTableView::SetHokmChoice(const rules::Cards& hand, bool haveModes) {
  Object& picker = haveModes ? *hokmChoiceNew : *hokmChoice;
  std::array<int, rules::suitCount> counts{};
  for (const rules::Card card : hand) ++counts[static_cast<std::size_t>(card.suit)];
  const int most = *std::max_element(counts.begin(), counts.end());
  deck.MarkSuits(picker);
  for (std::size_t suit = 0; suit < counts.size(); ++suit) {
    const Object& button = picker.Get(suitPictures[suit]);
    const std::string number = std::to_string(counts[suit]);
    button.Get("count").Get<Translation>().Set({.fa = counts[suit] == 0 ? "ندارید" : number + " کارت",
                                                .en = counts[suit] == 0   ? "none"
                                                      : counts[suit] == 1 ? "1 card"
                                                                          : number + " cards"});
    // Marks every suit that shares the highest count: with 2, 2, 1 and 0 cards the first two are
    // marked.
    button.Get("most").SetActive(counts[suit] == most);
  }
  // DisableHokmUI may have switched off the buttons of both pickers after an earlier choice, so
  // they are switched on again before the picker opens.
  SetChoiceEnabled(true);
  picker.SetActive(true);
  yourTurn->SetActive(false);
}

void HokmTableView::SetChoiceEnabled(bool isEnabled) {
  for (const Ref<Object>& picker : {hokmChoice, hokmChoiceNew}) {
    for (Button* const button : picker->AllBelow<Button>()) button->interactable = isEnabled;
  }
}

void HokmTableView::HideHokmChoice() {
  hokmChoice->SetActive(false);
  hokmChoiceNew->SetActive(false);
}

}  // namespace veloria
