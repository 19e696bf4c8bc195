/*
 * Moves the cards of a duel on the screen while the players discard and then choose from pairs.
 * Give2PlayersCard lays out a pair and remembers both cards, OfferPair opens or closes the choice,
 * and ChooseCard moves the cards once the game has reported the result. A button or a tap only
 * passes the wish on through WantCard and moves no card. isLast_ is set when a pair is laid out,
 * so that must come before the pair is offered.
 */
#include "games/hokm/table/HokmDuel.h"

#include "engine/Describe.h"
#include "engine/ui/Translation.h"
#include "games/hokm/table/HokmTableView.h"
#include "games/table/cards/Card.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using namespace rules::hokm;

VELORIA_COMPONENT(HokmDuel)

void HokmDuel::Describe(Type& type) {
  VELORIA_FIELDS(HokmDuel, removeCardPlaces, removeText, removeCardPanel, firstPlaceCard, secondPlaceCard, yesButton,
                 noButton, outPlaceCard);
  VELORIA_OPERATIONS(HokmDuel, WantCard);
}

void HokmDuel::Awake() {
  Table().tapCard = [this](Card& card) { return ChooseLastCard(card); };
}

// The duel must hang below a HokmTableView in the object tree, as the result is dereferenced.
HokmTableView& HokmDuel::Table() const { return *GetObject().FindAbove<HokmTableView>(); }

void HokmDuel::Clear() {
  for (const Ref<Object>& place : removeCardPlaces) place->DestroyChildren();
  for (const Ref<Object>& place : {firstPlaceCard, secondPlaceCard, outPlaceCard}) place->DestroyChildren();
  removeCardPanel->SetActive(false);
  OfferPair(false);
}

// --- Putting cards away ---

void HokmDuel::ShowRemoveCardUI(int count, int left) {
  for (std::size_t i = 0; i < removeCardPlaces.size(); ++i) {
    removeCardPlaces[i]->SetActive(static_cast<int>(i) < count);
  }
  const std::string number = std::to_string(left);
  if (left > 0) {
    removeText->Set(
        {.fa = number + " کارت را کنار بگذارید", .en = "Put " + number + (left == 1 ? " card away" : " cards away")});
  } else {
    removeText->Set({.fa = "منتظر حریف ...", .en = "Waiting for your opponent ..."});
  }
  removeCardPanel->SetActive(true);
}

Routine HokmDuel::RemoveCard(CardRemoved removed) {
  HokmTableView& table = Table();
  const CardPlayer& player = table.Seat(removed.seat);
  if (player.index == 0) {
    // The card goes to the first free place, or to outPlaceCard if there is none.
    const auto free = std::ranges::find_if(removeCardPlaces, [](const auto& place) { return place->IsFree(); });
    Object& place = free == removeCardPlaces.end() ? *outPlaceCard : **free;
    Card& card = table.TakeFromHand(removed.seat, removed.card.Index(), place);
    card.target = {};
    card.rot = 0;
    card.scale = {0.6f, 0.6f};
  } else if (const std::vector<Card*> held = player.hand->Cards(); !held.empty()) {
    // When the opponent discards a card, any of the face-down cards in their hand is removed, since the player may not
    // see which card it was.
    held.back()->GetObject().SetActive(false);
    held.back()->GetObject().Destroy();
    player.hand->Settle();
  }
  table.Play(AudioManager::instance->zing);
  co_await table.Pause(0.4f);
}

// --- The pairs ---

void HokmDuel::Give2PlayersCard(const Game& game, bool isMine) {
  removeCardPanel->SetActive(false);
  for (const Ref<Object>& place : removeCardPlaces) place->DestroyChildren();
  if (game.stock.size() < 2) return;
  HokmTableView& table = Table();
  const auto lay = [&](Object& place, rules::Card dealt, bool isOpen) {
    place.DestroyChildren();
    Card& card = table.DealCard(place, dealt.Index(), isOpen);
    card.scale = {0.85f, 0.85f};
    if (table.isSyncing) card.Arrive();
    return Ref<Card>(card);
  };
  // The pair is still part of the stock at this point, so a stock of two means the last pair. The
  // deck is shown without the pair: 42 undealt cards leave a deck of 40.
  isLast_ = game.stock.size() == 2;
  first_ = lay(*firstPlaceCard, game.stock[0], isMine);
  second_ = lay(*secondPlaceCard, game.stock[1], isMine && isLast_);
  table.ShowDeck(static_cast<int>(game.stock.size()) - 2);
}

Routine HokmDuel::ChooseCard(PairTaken pair) {
  // The offer is closed first, while first_ and second_ still refer to the cards whose marks this
  // removes.
  OfferPair(false);
  HokmTableView& table = Table();
  const CardPlayer& player = table.Seat(pair.seat);
  const bool isOwn = player.index == 0 && table.ShowsHand();
  if (first_ && second_) {
    const bool takesFirst = first_->index == pair.taken.Index();
    Card& dropped = takesFirst ? *second_ : *first_;
    dropped.GetObject().SetParent(outPlaceCard.Get());
    dropped.TurnOver(true);
    dropped.target = {};
    dropped.scale = {0, 0};
    Card& taken = takesFirst ? *first_ : *second_;
    // The player learns only now which card they have taken unseen.
    taken.Init(pair.taken.Index(), table.deck.Face(pair.taken.Index()));
    taken.GetObject().SetParent(&player.hand->GetObject());
    taken.TurnOver(!isOwn);
    player.hand->Settle();
    first_ = second_ = {};
    if (!table.isSyncing) AudioManager::instance->PlayRandomDealSound();
  } else {
    // Without a pair on the table, the taken card is dealt straight to the hand.
    co_await table.SetupCards(pair.seat, {pair.taken.Index()});
  }
  if (isOwn) table.Sort(false);
  co_await table.Pause(0.25f);
}

void HokmDuel::OfferPair(bool isOffered) {
  // The message ends only when an open offer for the last pair is withdrawn. A second call with
  // false finds isOffered_ already false and leaves later messages alone.
  if (std::exchange(isOffered_, isOffered) && isLast_ && !isOffered) Table().EndTableNews();
  yesButton->SetActive(isOffered && !isLast_);
  noButton->SetActive(isOffered && !isLast_);
  if (!isLast_) return;
  for (const Ref<Card>& card : {first_, second_}) {
    if (card) card->SetMark(isOffered ? Card::Mark::Playable : Card::Mark::None);
  }
  if (isOffered) {
    Table().TellToDo(
        {.fa = "روی کارتی که می‌خواهید بزنید", .en = "Tap the card that you want"});
  }
}

bool HokmDuel::ChooseLastCard(const Card& card) {
  // False means that the tap chose nothing, for example on a card of an earlier pair, which only
  // the buttons can choose.
  if (!isOffered_ || !isLast_ || (&card != first_.Get() && &card != second_.Get())) return false;
  WantCard(&card == first_.Get());
  return true;
}

void HokmDuel::WantCard(bool first) {
  if (Table().wantCard) Table().wantCard(first);
}

}  // namespace veloria
