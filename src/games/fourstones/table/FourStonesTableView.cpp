#include "games/fourstones/table/FourStonesTableView.h"

#include <ranges>

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Tween.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "games/fourstones/table/FourStoneEndRound.h"
#include "games/rules/Pauses.h"
#include "games/table/cards/Card.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using namespace rules::fourstones;

VELORIA_COMPONENT(FourStonesTableView)

namespace {

namespace pauses = rules::pauses;

// The size of cards on the table: four side by side leave room for the borders of the side seats.
constexpr float tableCardSize = 0.59f;
constexpr std::array setNames = {"دست اول", "دست دوم", "دست سوم", "دست چهارم", "دست پنجم", "دست ششم"};

Picture StoneFace(int index, int skin) {
  static constexpr std::array stones = {"candy", "icy", "emerald", "ruby"};
  const rules::Card card = rules::Card::At(index);
  const std::string stone = stones[static_cast<std::size_t>(StoneOf(card)) - 2];
  return CardInSkin("stones/" + stone + (card.value < 10 ? "-0" : "-") + std::to_string(card.value), skin);
}

// The card deck that the player has chosen for Four Stones.
CardDeck StonesDeck() { return WornDeck(CardSet::FourStones, &StoneFace); }

}  // namespace

void FourStonesTableView::Describe(Type& type) {
  TeamTableView::Describe(type);
  VELORIA_FIELDS(FourStonesTableView, tableCards, tableCardsPlaces, jackPlace, rounds, setText, soorsA, soorsB,
                 sweepMark, fourStoneEndRound);
}

void FourStonesTableView::Awake() {
  deck = StonesDeck();
  tapCard = [this](Card& card) { return SelectCard(card); };
  // Hides the usual text that says how to win the game, because a star on this table shows how many rounds are played.
  conditionTextParent->SetActive(false);
}

// Shows which cards the raised card would take, before the player decides to play it: all others are dark meanwhile.
void FourStonesTableView::Update() {
  const std::vector<Card*> hand = Hand().Cards();
  const auto raised = std::ranges::find_if(hand, &Card::isSelect);
  const int index = raised != hand.end() && yourTurn->IsActive() ? (*raised)->index : -1;
  if (std::exchange(raised_, index) == index) return;
  for (const Ref<Card>& card : std::exchange(dimmed_, {})) {
    if (card) card->SetMark(Card::Mark::None);
  }
  if (index < 0) return;
  rules::Cards table, taken;
  const std::vector<Card*> lying = tableCards->AllBelow<Card>();
  for (const Card* card : lying) table.push_back(rules::Card::At(card->index));
  for (const rules::Cards& capture : GetPossibilities(rules::Card::At(index), table)) {
    taken.insert(taken.end(), capture.begin(), capture.end());
  }
  for (Card* card : lying) {
    if (taken.empty() || std::ranges::find(taken, rules::Card::At(card->index)) != taken.end()) continue;
    card->SetMark(Card::Mark::Dark);
    dimmed_.emplace_back(card);
  }
}

void FourStonesTableView::Clear() {
  TeamTableView::Clear();
  deck = StonesDeck();
  tableCards->DestroyChildren();
  setText->GetObject().Parent()->SetActive(false);
  fourStoneEndRound->GetObject().SetActive(false);
  sweepMark->SetActive(false);
  for (const int team : {0, 1}) SetSoorUI(team, 0);
}

void FourStonesTableView::StartRound(const Table& table, int roundCount) {
  takesCards = false;
  tableCards->DestroyChildren();
  ClearHands();
  rounds->text = "(" + std::to_string(std::min(table.round, roundCount)) + "/" + std::to_string(roundCount) + ")";
  SetMainScore(table.points);
}

// --- Events ---

Routine FourStonesTableView::Show(Events events, Table table) {
  bool hasDealt = false;
  for (const rules::fourstones::Event& event : events) {
    if (const auto* set = std::get_if<SetStarted>(&event)) {
      takesCards = false;
      SetCurrentSetUI(set->set, set->isLast);
      co_await Pause(pauses::setBegins);
    } else if (const auto* dealt = std::get_if<rules::CardsDealt>(&event)) {
      hasDealt = true;
      co_await SetupCards(dealt->seat, IndexesOf(dealt->cards));
    } else if (const auto* laid = std::get_if<TableLaid>(&event)) {
      for (const rules::Card open : laid->cards) {
        Card& card = DealCard(*tableCards, open.Index(), true);
        LayCard(card, 0);
        PlayCardSound(card);
        co_await Pause(pauses::openCardIsLaid);
      }
    } else if (const auto* played = std::get_if<CardPlayed>(&event)) {
      co_await PlayOnTable(*played);
    } else if (const auto* soor = std::get_if<Soor>(&event)) {
      const int team = rules::TeamOf(soor->seat);
      ShowTableNews({.fa = "سور برای " + NameOf(team).fa + afterName + "! +5", .en = Whose(team) + " sweep! +5"});
      co_await ShowSweep(team, table.won[static_cast<std::size_t>(team)].soors);
    } else if (const auto* taken = std::get_if<CardsTaken>(&event)) {
      co_await MoveWinnerCards(*taken);
    } else if (const auto* ended = std::get_if<RoundEnded>(&event)) {
      co_await EndRound(*ended, table);
    }
  }
  if (hasDealt) co_await EndDeal(std::move(table));
}

Routine FourStonesTableView::EndDeal(Table table) {
  ShowStock(table);
  Sort(true);
  TuckHands();
  co_await Pause(pauses::handIsSorted);
  takesCards = true;
}

void FourStonesTableView::ShowStock(const Table& table) { ShowDeck(rules::deckSize - 4 - 4 * table.seats * table.set); }

void FourStonesTableView::SetCurrentSetUI(int set, bool isLast) {
  const std::size_t place = std::min(static_cast<std::size_t>(set), setNames.size()) - 1;
  setText->Set({.fa = isLast ? "دست آخر" : setNames[place], .en = isLast ? "Last set" : "Set " + std::to_string(set)});
  setText->GetObject().Parent()->SetActive(true);
  TweenScale& pulse = setText->GetObject().Get<TweenScale>();
  isLast ? pulse.Restart() : pulse.ResetToBeginning();
}

// --- The cards on the table ---

void FourStonesTableView::LayCard(Card& card, float tilt) {
  std::vector<Card*> others = tableCards->AllBelow<Card>();
  std::erase_if(others, [&](const Card* other) { return other == &card || other->IsDying(); });
  const auto isFree = [&](const Object& place) {
    return std::ranges::none_of(others, [&](const Card* other) { return other->target == place.LocalPosition().Xy(); });
  };
  const Object* found = nullptr;
  if (rules::Card::At(card.index).value == rules::jack) {
    found = jackPlace.Get();
  } else {
    std::size_t passed = 0;
    for (const auto& group : tableCardsPlaces->Children()) {
      std::vector<const Object*> free;
      for (const auto& place : group->Children()) {
        // Jacks that are dealt to the table lie apart from the other cards. The position that a Jack would have had
        // among them stays free.
        const bool isNext = passed++ >= others.size();
        if (tilt == 0 ? isNext : isFree(*place)) free.push_back(place);
      }
      if (free.empty()) continue;
      // Cards that are dealt to the table are laid side by side in order. A card that a player plays goes to any free
      // position, chosen at random.
      found = tilt == 0 ? free.front()
                        : free[static_cast<std::size_t>(World::Get().random.Range(0, static_cast<int>(free.size())))];
      break;
    }
  }
  // If there is no free position left for a card, it goes to the last one. This should never happen, as there are
  // positions for as many cards as a round can bring.
  if (!found) found = tableCardsPlaces->Children().back()->Children().back();
  card.target = found->LocalPosition().Xy();
  card.rot = World::Get().random.Range(-tilt, tilt);
  card.scale = {tableCardSize, tableCardSize};
  card.speed = 5;
  if (isSyncing) card.Arrive();
}

// Whether cards also lie below the middle of the table, so that no room is left there for short messages.
bool FourStonesTableView::IsFull() const {
  return std::ranges::any_of(tableCards->AllBelow<Card>(), [](const Card* card) { return card->target.y < 0; });
}

Card* FourStonesTableView::FindOnTable(rules::Card card) const {
  for (Card* lying : tableCards->AllBelow<Card>()) {
    if (lying->index == card.Index()) return lying;
  }
  return nullptr;
}

Routine FourStonesTableView::PlayOnTable(CardPlayed played) {
  Card& card = TakeFromHand(played.seat, played.card.Index(), *tableCards);
  LayCard(card, 8);
  if (Seat(played.seat).index != 0 || !ShowsHand()) TuckHands();
  Throw(card);
  co_await Pause(pauses::stoneIsSeen);
}

Routine FourStonesTableView::MoveWinnerCards(CardsTaken taken) {
  std::vector<Ref<Card>> cards;
  for (const rules::Card won : taken.cards) {
    if (Card* card = FindOnTable(won)) cards.emplace_back(card);
  }
  // Moves the captured cards to the card that captures them. No other cards lie there, so none are covered.
  const std::vector<Card*> lying = tableCards->AllBelow<Card>();
  const Vec2 gathered = lying.size() > cards.size() ? lying.back()->target : feltMiddle;
  // Highlights the cards that are about to be captured, so that everybody sees which ones belong together.
  for (const Ref<Card>& card : cards | std::views::reverse) {
    card->SetMark(Card::Mark::Best);
    card->GetObject().MoveLast();
  }
  co_await Pause(pauses::captureIsSeen);
  for (const Ref<Card>& card : cards) {
    if (!card) continue;
    card->SetMark(Card::Mark::None);
    card->target = gathered;
    card->rot = 0;
  }
  co_await Pause(pauses::cardsGather);
  Play(AudioManager::instance->zing);
  co_await GiveCards(std::move(cards), taken.seat);
}

Routine FourStonesTableView::ShowSweep(int team, int soors) {
  const std::vector<Card*> cards = tableCards->AllBelow<Card>();
  const Ref<Card> last(cards.empty() ? nullptr : cards.back());
  if (last) Throw(*last, Blow::Strikes);
  co_await Pause(pauses::sweepStrikes);
  if (!isSyncing) {
    const Vec2 from = last ? last->GetObject().Position().Xy() : feltMiddle;
    const Object& marks = MarksOf(team);
    const Vec2 to = marks.Child(std::clamp(soors, 1, static_cast<int>(marks.ChildCount())) - 1).Position().Xy();
    sweepMark->SetPosition(from);
    Flash(*sweepMark);
    co_await FlyToBar(sweepMark, to, pauses::sweepFlies);
  }
  SetSoorUI(team, soors);
  co_await Pause(pauses::sweepIsSeen);
}

Object& FourStonesTableView::MarksOf(int team) const {
  return SeatCount() > 0 && team != OwnTeam() ? *soorsB : *soorsA;
}

void FourStonesTableView::SetSoorUI(int team, int soors) {
  const Object& marks = MarksOf(team);
  marks.Parent()->SetActive(soors > 0);
  for (std::size_t i = 0; i < marks.Children().size(); ++i) {
    marks.Children()[i]->SetActive(static_cast<int>(i) < soors);
  }
}

Routine FourStonesTableView::EndRound(RoundEnded ended, Table table) {
  takesCards = false;
  ShowTurn({});
  setText->GetObject().Parent()->SetActive(false);
  tableCards->DestroyChildren();
  for (const int team : {0, 1}) SetSoorUI(team, 0);
  const std::size_t own = static_cast<std::size_t>(OwnTeam());
  co_await fourStoneEndRound->Show(deck, table.won[own], table.won[1 - own]);
  // The points light up only now, because the panel has covered them.
  SetMainScore(table.points);
  ScoreUp({ended.scores[0] > 0, ended.scores[1] > 0});
}

// --- The player's choice ---

void FourStonesTableView::OfferChoice(const std::vector<Move>& moves) {
  std::vector<rules::Cards> captures;
  for (const Move& move : moves) {
    if (const auto* capture = std::get_if<TakeCards>(&move)) captures.push_back(capture->cards);
  }
  if (captures.size() > 1) {
    TellToDo({.fa = "کارت‌هایی را که برمی‌دارید انتخاب کنید",
              .en = "Choose the cards that you take"});
  }
  choice_ = CaptureChoice(std::move(captures));
  ShowChoice();
}

void FourStonesTableView::ShowChoice() {
  const std::vector<Card*> cards = tableCards->AllBelow<Card>();
  for (Card* card : cards) {
    const rules::Card own = rules::Card::At(card->index);
    const bool isTaken = choice_.IsTaken(own);
    const bool isPlayed = card == cards.back();
    card->SetMark(isTaken                      ? Card::Mark::Taken
                  : choice_.GoesWithTaken(own) ? Card::Mark::Playable
                  : isPlayed                   ? Card::Mark::None
                                               : Card::Mark::Dark);
    card->scale = isTaken ? Vec2(1.1f, 1.2f) * tableCardSize : Vec2(tableCardSize, tableCardSize);
  }
}

bool FourStonesTableView::SelectCard(Card& card) {
  const rules::Card tapped = rules::Card::At(card.index);
  if (card.GetObject().Parent() != tableCards.Get() || !choice_.IsCandidate(tapped)) return false;
  PlaySound(AudioManager::instance->selectItem);
  choice_.Tap(tapped);
  ShowChoice();
  if (takeCards) takeCards(choice_.Taken());
  return true;
}

void FourStonesTableView::EndChoice() {
  EndTableNews();
  choice_ = {};
  for (Card* card : tableCards->AllBelow<Card>()) {
    card->SetMark(Card::Mark::None);
    card->scale = {tableCardSize, tableCardSize};
  }
}

}  // namespace veloria
