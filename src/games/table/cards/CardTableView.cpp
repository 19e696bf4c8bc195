/*
 * Moves cards between the deck, the hands, the table and the winner of a trick, and keeps turns
 * and sounds in step with them. A move gives a card a parent and a target relative to that parent,
 * and the card flies there by itself. `PlayCardSound` records in `landsAt_` when a card lands;
 * `ShowTurn` and `PlayTurnSound` wait for that time, so a card has to be thrown before the next
 * turn is announced. While `isSyncing` is set, moves are repeated without card sounds, and thrown
 * or dealt cards arrive at once.
 */
#include "games/table/cards/CardTableView.h"

#include <ranges>

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneFiles.h"
#include "games/progression/TutorialHint.h"
#include "games/rules/Pauses.h"
#include "games/table/cards/Card.h"
#include "player/cosmetics/CardUtil.h"
#include "ui/UIManager.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

namespace pauses = rules::pauses;

// The waits for a landing in this class use the constant of the audio manager, while the rules
// have their own for the same flight. If they differed, lights and sounds would drift away from
// the pace of the game.
static_assert(AudioManager::cardFlight == pauses::cardFlies);

void CardTableView::Describe(Type& type) {
  TableView::Describe(type);
  VELORIA_FIELDS(CardTableView, mainDeckTable, tmpPlaces, coveredHand, cardTemplate, yourTurn, landing, strike,
                 aceStrike, wonCards);
  VELORIA_OPTIONAL_FIELDS(CardTableView, mainDeckCount, cardsUpTimer);
}

void CardTableView::ShowTurn(std::optional<int> seat) {
  // Drops a turn that is still waiting, so that an older seat can't be marked after a newer one.
  // If a card lands at 10.5 and it is now 10.2, the new turn passes after 0.3 seconds.
  turn_.Stop();
  const double wait = landsAt_ - Time::Now();
  if (wait <= 0) return PassTurn(seat);
  yourTurn->SetActive(false);
  turn_ = StartRoutine([this, seat, wait]() -> Routine {
    co_await Seconds(static_cast<float>(wait));
    PassTurn(seat);
  });
}

void CardTableView::PassTurn(std::optional<int> seat) {
  TableView::ShowTurn(seat);
  // Compares the seat objects, because the seat number in the game need not be the place at which
  // this device shows that seat.
  yourTurn->SetActive(showsHand_ && seat && &Seat(*seat) == players.at(0).Get());
}

// Shows a short message where it covers no cards. Usually this is the middle of the table, or a place above it if the
// player's own card lies in the middle. If the player's hand is empty, or other cards lie where messages are usually
// shown, the message appears below the player's name.
void CardTableView::ShowTableNews(const Words& news) {
  constexpr float belowSeat = 176, aboveMiddle = 306;
  Object& plate = tableNews->GetObject();
  const Vec3 place = plate.LocalPosition();
  // Remembered once, before the message is moved for the first time. Read later, a raised position
  // would be taken for the usual one, and the message would climb further each time.
  if (!newsHeight_) newsHeight_ = place.y;
  if (showsHand_ && (Hand().Cards().empty() || IsFull())) {
    const Object& seat = players.at(0)->basePlayer->GetObject();
    plate.SetPosition({plate.Position().x, seat.Position().y - belowSeat, 0});
  } else {
    plate.SetLocalPosition({place.x, *newsHeight_ + (HasPlayed() ? aboveMiddle : 0), 0});
  }
  TableView::ShowTableNews(news);
}

void CardTableView::SetWatched(bool isWatched) {
  TableView::SetWatched(isWatched);
  // Swaps the hands only when the state really changes; a second call with the same value would
  // otherwise swap them back. Afterwards `Hand` returns the covered hand, since it reads the first
  // seat.
  if (std::exchange(showsHand_, !isWatched) != !isWatched) {
    std::swap(static_cast<CardPlayer&>(*players.at(0)).hand, coveredHand);
  }
}

void CardTableView::OnEnable() { SetBackCards(Preferences::GetInt("backcardselected", 3)); }

void CardTableView::OnDisable() {
  // Otherwise the effects of a finished game would begin once more as soon as the next game shows the table.
  for (const Ref<Object>& effect : std::exchange(flashes_, {})) {
    if (effect) effect->SetActive(false);
  }
}

void CardTableView::SetBackCards(int id) {
  // Kept for cards that are created later, as `NewCard` takes its back from here. The loops below
  // update those that already exist.
  back_ = CardPicture(CardSet::Back, id);
  for (Object* child : mainDeckTable->Children()) {
    if (Image* top = child->Find<Image>()) top->picture = back_;
  }
  for (Card* card : GetObject().AllBelow<Card>()) card->backSide->picture = back_;
}

void CardTableView::WearCards(int front, int back) {
  deck.Wear(front);
  SetBackCards(back);
}

Card& CardTableView::NewCard(Object& parent, int index, bool isOpen) const {
  Card& card = Instantiate(cardTemplate, &parent).Get<Card>();
  // A negative index leaves the card without a face, which is how cards of other players are
  // created.
  if (index >= 0) card.Init(index, deck.Face(index));
  card.backSide->picture = back_;
  card.ToggleBackCard(!isOpen);
  return card;
}

Vec2 CardTableView::DeckScale(const Card& card) const {
  const Vec2 deckSize = mainDeckTable->Size();
  const Vec2 whole = card.GetObject().Size();
  return {deckSize.x / whole.x, deckSize.y / whole.y};
}

Card& CardTableView::DealCard(Object& parent, int index, bool isOpen) const {
  // Starts face down even if the card is to lie open, so that `TurnOver` has a turn to show in
  // flight.
  Card& card = NewCard(*mainDeckTable, index, false);
  card.GetObject().SetLocalScale(Vec3(DeckScale(card), 1));
  card.GetObject().SetParent(&parent);
  if (isOpen) card.TurnOver(false);
  return card;
}

Routine CardTableView::SetupCards(int seat, std::vector<int> cards) {
  SortCardRotation& hand = *Seat(seat).hand;
  // Both tests are needed: while a spectator watches, `Hand` is the covered hand of the first
  // seat, and its cards must stay unknown.
  const bool isOwn = &hand == &Hand() && showsHand_;
  const float turn = DealtTurn(seat);
  const std::size_t held = hand.Cards().size();
  for (const int index : cards) {
    Card& card = DealCard(hand.GetObject(), isOwn ? index : -1, isOwn);
    hand.Settle();
    if (turn != 0) {
      // Skips the cards held before this deal: with 3 held and 2 dealt so far, only the last two
      // get the angle. It is set again after each `Settle`, but not after the final one.
      for (Card* flying : hand.Cards() | std::views::drop(held)) flying->rot = turn;
    }
    // Counts down from the number last given to `ShowDeck`, which must therefore be set before
    // dealing. Dealing five cards from 52 leaves 51 to 47, and the sound plays at 51, 49 and 47.
    ShowDeck(deckCount_ - 1);
    if (isSyncing) {
      card.Arrive();
    } else if (deckCount_ % 2 != 0) {
      // Plays the sound for every other card only, since cards are dealt faster than their sounds end.
      AudioManager::instance->PlayRandomDealSound();
    }
    co_await Pause(pauses::cardIsDealt);
  }
  co_await Pause(pauses::nextSeatIs);
  hand.Settle();
}

void CardTableView::ShowDeck(int cards) {
  deckCount_ = cards;
  mainDeckTable->SetActive(cards > 0);
  if (mainDeckCount) mainDeckCount->text = std::to_string(cards);
}

Routine CardTableView::Shuffle() {
  const Vec2 home = (mainDeckTable->Position() - tmpPlaces->Position()).Xy();
  std::vector<Ref<Card>> cards;
  for (int i = 0; i < 12; ++i) {
    Card& card = NewCard(*tmpPlaces, -1, false);
    card.target = home;
    card.scale = DeckScale(card);
    card.Arrive();
    cards.emplace_back(card);
  }
  // Splits the cards into two leaning piles, 72 units apart. Card 0 goes to 61 and -18 from the
  // deck, card 1 to -11 and -15, and the last one to -11 and 15.
  for (std::size_t i = 0; i < cards.size(); ++i) {
    const float side = i % 2 == 0 ? 1 : -1;
    // Moves the shuffled cards a little to the right, because the player's name is on their left.
    cards[i]->target = home + Vec2{25 + side * 36, static_cast<float>(i) * 3 - 18};
    cards[i]->rot = side * 8;
  }
  Play(AudioManager::instance->riffle);
  co_await Seconds(0.3f);
  for (const Ref<Card>& card : cards) {
    card->target = home;
    card->rot = 0;
    co_await Seconds(0.03f);
  }
  tmpPlaces->DestroyChildren();
}

Routine CardTableView::GatherCards() {
  const std::vector<Card*> cards = GetObject().AllBelow<Card>();
  for (Card* card : cards) {
    card->TurnOver(true);
    card->SetMark(Card::Mark::None);
    // Targets are relative to the parent, so the position of the deck is worked out anew for each
    // card, whether it lies in a hand or on the table.
    card->target = (mainDeckTable->Position() - card->GetObject().Parent()->Position()).Xy();
    card->rot = 0;
    card->scale = DeckScale(*card);
  }
  if (!cards.empty()) Play(AudioManager::instance->riffle);
  co_await Pause(pauses::cardsGather);
  // Searches again instead of using `cards`, because some of these cards may have been destroyed
  // during the pause.
  for (Card* card : GetObject().AllBelow<Card>()) card->GetObject().Destroy();
}

void CardTableView::Sort(bool flips) {
  SortCardRotation& hand = Hand();
  std::vector<Card*> cards = hand.Cards();
  std::stable_sort(cards.begin(), cards.end(),
                   [&](const Card* a, const Card* b) { return deck.place(a->index) > deck.place(b->index); });
  // Moving each card to the end in sorted order makes the order of the children the sorted one:
  // places 3, 9 and 5 become 9, 5 and 3.
  for (Card* card : cards) card->GetObject().MoveLast();
  if (isSyncing) {
    hand.Settle();
    return;
  }
  hand.ChangePos(50, flips);
  if (flips) AudioManager::instance->PlayRiffle();
}

void CardTableView::TuckHands() {
  for (const int seat : Seats()) {
    const CardPlayer& player = Seat(seat);
    if (player.index == 0 && showsHand_) continue;
    player.hand->ResetPos(0);
    for (Card* card : player.hand->Cards()) {
      card->target = (player.basePlayer->GetObject().Position() - player.hand->GetObject().Position()).Xy();
      card->scale = {0, 0};
    }
  }
}

void CardTableView::Flash(Object& effect) {
  // Switching the effect off first makes it begin again even if it is still shown from the last
  // card.
  effect.SetActive(false);
  effect.SetActive(true);
  if (std::ranges::find(flashes_, &effect, &Ref<Object>::Get) == flashes_.end()) flashes_.emplace_back(effect);
}

void CardTableView::Throw(Card& card, Blow blow) {
  if (isSyncing) return card.Arrive();
  // Must be set before `PlayCardSound`, which works out the flight time from it. With 4 this is
  // exactly `cardFlight`, the time that the routine below waits.
  card.speed = 4;  // lets the card arrive when it falls onto the table
  PlayCardSound(card, blow);
  card.ToggleBackCard(card.ShowsBack());  // the card has turned over when it leaves the player's hand
  card.GetObject().Get<Animation>().Play(blow < Blow::Strikes ? "card-lands" : "card-strikes");
  // Holds a `Ref`, since the card may be destroyed before it lands; then no light is shown.
  StartRoutine([this, thrown = Ref(card), blow]() -> Routine {
    co_await Seconds(AudioManager::cardFlight);
    if (!thrown) co_return;
    // Uses the target rather than the card's present position, which may still be short of it.
    const Vec3 point = thrown->GetObject().Parent()->Position() + Vec3(thrown->target);
    if (blow < Blow::Strikes) {
      landing->SetPosition(point);
      landing->SetLocalEuler({0, 0, thrown->rot});
      landing->SetLocalScale(thrown->scale.x);
      co_return Flash(*landing);
    }
    Strike(point, blow);
    for (Card* other : thrown->GetObject().Parent()->AllBelow<Card>()) {
      Animation& animation = other->GetObject().Get<Animation>();
      // Cards that are already playing an animation don't hop, so that a landing still in progress
      // isn't cut short.
      if (!animation.IsPlaying()) animation.Play("card-hops");
    }
  });
}

void CardTableView::Strike(Vec3 point, Blow blow) {
  Object& light = blow == Blow::Strikes ? *strike : *aceStrike;
  light.SetPosition(point);
  Flash(light);
  if (!isSyncing) AudioManager::instance->PlayStrike(blow == Blow::Shines);
  ShakeTable();
}

Routine CardTableView::GiveCards(std::vector<Ref<Card>> cards, int seat) {
  for (const Ref<Card>& card : cards) {
    if (card) card->GetObject().SetParent(wonCards.Get());
  }
  const Vec2 to = (Seat(seat).basePlayer->avatarImage->GetObject().Position() - wonCards->Position()).Xy();
  const std::vector<Card*> flying = wonCards->AllBelow<Card>();
  if (flying.empty()) co_return;
  // All cards follow the path and size of the last one, so they fly as a single pile.
  const Vec2 from = flying.back()->GetObject().LocalPosition().Xy(), size = flying.back()->scale;
  for (float part = 0; part < 1 && !isSyncing;) {
    part = std::min(part + Time::DeltaTime() / pauses::cardsAreGiven, 1.0f);
    // Looks the cards up again in every frame, since they may be destroyed in between. At half
    // time their size is 1 - 0.25 = 0.75 of the original, and at the end 0. `Arrive` keeps them
    // exactly on this path.
    for (Card* card : wonCards->AllBelow<Card>()) {
      card->target = Lerp(from, to, part);
      card->scale = size * (1 - part * part);
      card->Arrive();
    }
    co_await NextFrame();
  }
  wonCards->DestroyChildren();
}

void CardTableView::PlayCardSound(const Card& card, Blow blow) {
  if (isSyncing) return;
  // A card is played, so a call for the turn that is still waiting has become pointless.
  turnCall_.Stop();
  AudioManager& audio = *AudioManager::instance;
  // Cards with a higher `speed` value move more slowly and land later.
  const float flight = AudioManager::cardFlight * card.speed / 4;
  landsAt_ = Time::Now() + flight;
  const auto sounds = LandingSounds(blow);
  if (flight <= AudioManager::cardFlight) return audio.PlayUnique(sounds);
  audio.StartRoutine([&audio, sounds, wait = flight - AudioManager::cardFlight]() -> Routine {
    co_await Seconds(wait);
    audio.PlayUnique(sounds);
  });
}

std::span<const Sound> CardTableView::LandingSounds(Blow) const { return AudioManager::instance->cardPlaySounds; }

void CardTableView::PlayTurnSound() {
  constexpr double pause = 0.07;
  AudioManager& audio = *AudioManager::instance;
  const double wait = landsAt_ + pause - Time::Now();
  if (wait <= 0) return audio.YourTurn();
  // The handle lets `PlayCardSound` cancel the call. With a landing at 10.5 and the time at 10.2,
  // it sounds after 0.37 seconds.
  turnCall_ = audio.StartRoutine([&audio, wait]() -> Routine {
    co_await Seconds(wait);
    audio.YourTurn();
  });
}

void CardTableView::CheckAvailableCards(const std::vector<int>& playable) {
  for (Card* card : Hand().Cards()) {
    const bool isPlayable = std::ranges::find(playable, card->index) != playable.end();
    card->SetMark(isPlayable ? Card::Mark::Playable : Card::Mark::Veiled);
    // The player may have raised a card before it was their turn. If it can't be played now, it is lowered again.
    if (!isPlayable) card->isSelect = false;
  }
  Hand().Settle();
}

void CardTableView::SetCardsColor() {
  // Removes only the marks; a card that the player has raised stays raised.
  for (Card* card : Hand().Cards()) card->SetMark(Card::Mark::None);
  Hand().Settle();
}

Words CardTableView::Refusal() const {
  return {.fa = "کارت اشتباهی را انتخاب کرده‌اید", .en = "You can't play this card"};
}

void CardTableView::RefuseCard() {
  // Stored because `TakeBackRefusal` has to name the same message, and `Refusal` may give another
  // one by then.
  refusal_ = Refusal();
  UIManager::instance->OpenErrorPanel(refusal_, "toast-table");
  PlaySound(AudioManager::instance->dontPlay);
  if (Card* card = CardToFit()) card->Pulse();
}

void CardTableView::TakeBackRefusal() const { UIManager::instance->TakeBack(refusal_); }

Card& CardTableView::TakeFromHand(int seat, int index, Object& parent) {
  SortCardRotation& hand = *Seat(seat).hand;
  if (&hand == &Hand() && showsHand_ && !isSyncing) {
    const TutorialHint* hint = yourTurn->FindBelow<TutorialHint>();
    // The hint counts as learnt only if the player tapped this card; a card that the computer
    // played for them has a different index from `playedCard`.
    if (hint && index == playedCard) TutorialHint::MarkDone(hint->key);
    TakeBackRefusal();
  }
  const std::vector<Card*> held = hand.Cards();
  const auto found = std::ranges::find_if(held, [&](const Card* card) { return card->index == index; });
  // Hidden cards have no matching index, so the last card of the hand stands for the played one
  // and gets its index and face below. An empty hand gets a new card, so that a move can always be
  // shown.
  Card& card = found != held.end() ? **found : held.empty() ? NewCard(hand.GetObject(), index, true) : *held.back();
  card.Init(index, deck.Face(index));
  card.TurnOver(false);
  card.isSelect = false;
  card.SetMark(Card::Mark::None);
  card.GetObject().SetParent(&parent);
  hand.Settle();
  return card;
}

void CardTableView::ShowTricks(int seat, int tricks) const { ShowCount(*Seat(seat).tricks, tricks); }

void CardTableView::ShowCount(Text& label, int count) const {
  label.text = std::to_string(count);
  // A count that returns to 0, as for a new round, changes without an animation.
  if (count > 0 && !isSyncing) label.GetObject().Get<Animation>().Play();
}

void CardTableView::EndSyncing() {
  for (Card* card : GetObject().AllBelow<Card>()) card->Arrive();
  isSyncing = false;
}

void CardTableView::ClearHands() {
  for (const Ref<Player>& player : players) {
    static_cast<CardPlayer&>(*player).hand->GetObject().DestroyChildren();
  }
}

Routine CardTableView::ShowFinalScore(std::array<int, 2>) {
  ClearHands();
  co_return;
}

void CardTableView::Clear() {
  // Keeps the first turn of the next game from waiting for a card of this one.
  landsAt_ = 0;
  TableView::Clear();
  takesCards = false;
  for (const Ref<Object>& place : {tmpPlaces, wonCards}) place->DestroyChildren();
  ClearHands();
  ShowDeck(0);
  yourTurn->SetActive(false);
  if (cardsUpTimer) cardsUpTimer->GetObject().Parent()->SetActive(false);
}

Routine CardTableView::CountCardsUp() {
  cardsUpTimer->GetObject().Parent()->SetActive(true);
  // Each number stays for one second: from 3 it shows 3, 2 and 1, and the countdown disappears
  // after three seconds. The table must have the optional `cardsUpTimer`.
  for (int left = pauses::leftCardsAreSeen; left > 0; --left) {
    cardsUpTimer->text = std::to_string(left);
    co_await Seconds(1);
  }
  cardsUpTimer->GetObject().Parent()->SetActive(false);
}

}  // namespace veloria
