#include "games/table/cards/TrickTableView.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "games/rules/Pauses.h"
#include "games/table/cards/Card.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

namespace {

constexpr std::array suitNames = {std::pair{"Hearts", "دل"}, std::pair{"Spades", "پیک"}, std::pair{"Clubs", "گشنیز"},
                                  std::pair{"Diamonds", "خشت"}};
// The names of the game modes without a trump, in English and Persian.
constexpr std::array modeNames = {std::pair{"Saras", "سرس"}, std::pair{"Naras", "نرس"}, std::pair{"A Naras", "آس نرس"},
                                  std::pair{"A Saras", "آس سرس"}};

}  // namespace

void TrickTableView::Describe(Type& type) {
  TeamTableView::Describe(type);
  VELORIA_FIELDS(TrickTableView, trickCards, chosenCard, openTrump, namedTrump);
}

// --- The trick ---

std::vector<Card*> TrickTableView::TrickCards() const { return trickCards->AllBelow<Card>(); }

void TrickTableView::TellGoal(int points) {
  // A single point is won with the first round. Whoever is new doesn't know yet what wins a round.
  if (points == 1) return ShowTableNews({.fa = "بازی تا هفت دست", .en = "First to seven tricks"});
  const std::string count = std::to_string(points);
  ShowTableNews({.fa = "بازی تا " + count + " امتیاز", .en = "First to " + count + " points"});
}

void TrickTableView::PutOnTable(const rules::CardPlayed& play, Blow blow) {
  const CardPlayer& player = Seat(play.seat);
  // If a short message covers the position of the played card, the message is hidden. The two overlap if their middles
  // are less than half a card and half a line apart.
  constexpr float reach = 122;
  const float apart = player.cardPlace->Position().y - tableNews->GetObject().Position().y;
  if (std::abs(apart) < reach) EndTableNews();
  if (play.holdsTrick) {
    for (Card* other : TrickCards()) other->SetMark(Card::Mark::None);
  }
  Card& card = TakeFromHand(play.seat, play.card.Index(), *trickCards);
  const Object& place = *player.cardPlace;
  card.target = place.LocalPosition().Xy();
  card.rot = place.LocalEuler().z + static_cast<float>(World::Get().random.Range(-3, 4));
  card.scale = place.LocalScale().Xy();
  card.SetMark(play.holdsTrick ? Card::Mark::Best : Card::Mark::None);
  if (player.index != 0 || !ShowsHand()) TuckHands();
  Throw(card, blow);
}

Routine TrickTableView::MoveWinnerCards(int seat) {
  if (!isSyncing) {
    for (Card* card : TrickCards()) {
      card->target = feltMiddle;
      card->rot = 0;
      card->scale = {0.75f, 0.75f};
      if (card->GetMark() == Card::Mark::Best) card->GetObject().MoveLast();
    }
    co_await Seconds(rules::pauses::cardsGather);
    AudioManager::instance->PlayRandomTakeCards();
    const std::vector<Card*> cards = TrickCards();
    for (Card* card : cards) card->SetMark(Card::Mark::None);
    co_await GiveCards({cards.begin(), cards.end()}, seat);
  }
  trickCards->DestroyChildren();
}

void TrickTableView::ShowPlay(const rules::CardPlayed& play, rules::Trump trump) {
  PutOnTable(play, rules::BlowOf(play, trump));
}

Routine TrickTableView::ShowTaken(int seat) {
  ShowTurn({});
  co_await Pause(rules::pauses::trickIsSeen);
  co_await MoveWinnerCards(seat);
  const int team = rules::TeamOf(seat);
  ShowTeamTricks(team, ++tricks_[static_cast<std::size_t>(team)]);
}

void TrickTableView::ShowTeamTricks(int team, int tricks) {
  for (const int partner : Seats()) {
    if (rules::TeamOf(partner) == team) ShowTricks(partner, tricks);
  }
}

void TrickTableView::ClearTricks() {
  tricks_ = {};
  for (const int team : {0, 1}) ShowTeamTricks(team, 0);
}

// --- The player's turn ---

void TrickTableView::PassTurn(std::optional<int> seat) {
  TeamTableView::PassTurn(seat);
  // The last card plays itself, so nobody is asked to tap it.
  if (Hand().Cards().size() == 1) yourTurn->SetActive(false);
}

void TrickTableView::AskForCard(const rules::Cards& hand, const rules::Trick& trick) {
  if (const std::vector<Card*> cards = Hand().Cards(); hand.size() == 1 && cards.size() == 1) {
    cards.front()->isSelect = true;
    Hand().Settle();
    StartRoutine([last = Ref(*cards.front())]() -> Routine {
      co_await Seconds(0.5f);
      if (last && last->isSelect) last->ChooseCard();
    });
    return;
  }
  PlayTurnSound();
  if (!rules::CanIPlay(hand, trick)) CheckAvailableCards(IndexesOf(rules::LegalCards(hand, trick)));
}

std::span<const Sound> TrickTableView::LandingSounds(Blow blow) const {
  constexpr std::size_t soft = 8;
  const std::span<const Sound> all = TeamTableView::LandingSounds(blow);
  const std::size_t first = std::min(soft, all.size());
  return blow == Blow::Lands ? all.first(first) : all.subspan(first);
}

bool TrickTableView::HasPlayed() const {
  const Vec2 own = static_cast<const CardPlayer&>(*players.at(0)).cardPlace->LocalPosition().Xy();
  return std::ranges::any_of(TrickCards(), [&](const Card* card) { return card->target == own; });
}

Card* TrickTableView::CardToFit() const {
  const std::vector<Card*> cards = TrickCards();
  return cards.empty() ? nullptr : cards.front();
}

Words TrickTableView::Refusal() const {
  const Card* led = CardToFit();
  if (!led) return TeamTableView::Refusal();
  static constexpr std::array orders = {"Follow hearts", "Follow spades", "Follow clubs", "Follow diamonds"};
  const int suit = static_cast<int>(rules::Card::At(led->index).suit);
  return {.fa = std::string("باید ") + suitNames.at(suit).second + " بازی کنید", .en = orders.at(suit)};
}

bool TrickTableView::IsSuitNamed() const { return trump_ && *trump_ < rules::Trump::Saras; }

void TrickTableView::ShowTrump(std::optional<rules::Trump> trump) {
  star_.Stop();
  trump_ = trump;
  chosenCard->GetObject().SetActive(false);
  openTrump->SetActive(true);
  Translation& sign = *openTrump->FindBelow<Translation>();
  sign.Set({.fa = "؟", .en = "?"});
  if (!trump) return;
  const int number = static_cast<int>(*trump);
  const auto [en, fa] =
      IsSuitNamed() ? suitNames.at(number) : modeNames.at(number - static_cast<int>(rules::Trump::Saras));
  if (IsSuitNamed()) {
    chosenCard->picture = deck.SuitMark(number);
    // Two players put cards away in the middle of the table as soon as the trump is named, so no star comes there.
    if (isSyncing || SeatCount() == 2) {
      ShowSuit();
    } else {
      star_ = StartRoutine(SendStar());
    }
  } else {
    sign.Set({.fa = fa, .en = en});
  }
  ShowTableNews({.fa = std::string("حکم: ") + fa, .en = std::string("Trump: ") + en});
}

Routine TrickTableView::SendStar() {
  constexpr float flight = 0.25f;
  Object& star = namedTrump->Get("star");
  star.Get("mark").Get<Image>().picture = chosenCard->picture;
  star.SetLocalPosition({});
  // A card that names the trump as it is played would cover the suit on the star, so the star lies a little away from
  // that card.
  if (const std::vector<Card*> cards = TrickCards(); !cards.empty()) {
    namedTrump->SetPosition(trickCards->Position() + Vec3(feltMiddle + (feltMiddle - cards.back()->target) * 0.3f));
  }
  // On the felt the star lies below all cards, but it flies above the partner's picture and the bar. The last star may
  // not have arrived, and still be above them.
  if (!starDepth_) starDepth_ = namedTrump->SiblingIndex();
  namedTrump->SetSiblingIndex(*starDepth_);
  Flash(*namedTrump);
  co_await Seconds(namedTrump->Get<Animation>().Length() - flight);
  namedTrump->MoveLast();
  co_await FlyToBar(star, chosenCard->GetObject().Position().Xy(), flight);
  ShowSuit();
}

void TrickTableView::ShowSuit() {
  openTrump->SetActive(false);
  chosenCard->GetObject().SetActive(true);
  chosenCard->GetObject().Get<Animation>().Play();
}

// A star that is still on its way when the table is hidden doesn't arrive any more.
void TrickTableView::OnDisable() {
  TeamTableView::OnDisable();
  openTrump->SetActive(!IsSuitNamed());
  chosenCard->GetObject().SetActive(IsSuitNamed());
}

void TrickTableView::Clear() {
  TeamTableView::Clear();
  trickCards->DestroyChildren();
  ShowTrump({});
  ClearTricks();
}

}  // namespace veloria
