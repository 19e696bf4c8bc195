#include "games/shedding/table/SheddingTableView.h"

#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "games/rules/Pauses.h"
#include "games/shedding/table/CardRotationUtil.h"
#include "games/table/cards/Card.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using namespace rules::shedding;

namespace {

namespace pauses = rules::pauses;

// How many cards of the pile of played cards are shown; those below are hidden anyway.
constexpr std::size_t mostOpenCards = 6;
// When the players have drawn this many cards, the played cards are put back into the stock.
constexpr int stockCards = 20;

// Finds the player who is affected by a played card. This is the player who plays or draws cards next in the list
// `events`, where the played card has the index `place`.
std::optional<int> SeatAfter(const SheddingTableView::Events& events, std::size_t place) {
  for (std::size_t i = place + 1; i < events.size(); ++i) {
    if (const auto* played = std::get_if<CardPlayed<int>>(&events[i])) return played->seat;
    if (const auto* taken = std::get_if<CardsTaken<int>>(&events[i])) return taken->seat;
  }
  return {};
}

}  // namespace

void SheddingTableView::Describe(Type& type) {
  CardTableView::Describe(type);
  VELORIA_FIELDS(SheddingTableView, pile, regularTurnCurrent, reverseTurnCurrent, signImage, signCount, takeCardImage,
                 hokmChoice, chosenCard, openTrump, suitNews, namedSuit);
  VELORIA_OPTIONAL_FIELDS(SheddingTableView, choosePlayerBg);
  VELORIA_OPERATIONS(SheddingTableView, TakeCard, SetHokm, ChoosePlayer);
}

// --- Seats ---

std::vector<int> SheddingTableView::PlacesFor(int count) const {
  static const std::vector<int> places[] = {{0, 3}, {0, 1, 5}, {0, 1, 3, 5}, {0, 1, 2, 4, 5}, {0, 1, 2, 3, 4, 5}};
  return places[std::clamp(count, 2, maxSeats) - 2];
}

void SheddingTableView::SetSeats(int count, int ownSeat) {
  CardTableView::SetSeats(count, ownSeat);
  // At tables for up to four, a player on the left or right sits alone, in the middle of that side. At larger tables,
  // two players sit on each side.
  for (const int place : {1, 5}) {
    players.at(static_cast<std::size_t>(place))->GetObject().SetAnchoredPosition({0, count <= 4 ? 100.0f : 0.0f});
  }
}

float SheddingTableView::DealtTurn(int seat) const {
  return static_cast<float>(CardRotationUtil::GetRotationDegree(Seat(seat).index, SeatCount()));
}

void SheddingTableView::CountCards(int seat) { ShowTricks(seat, static_cast<int>(Seat(seat).hand->Cards().size())); }

// --- Events ---

Routine SheddingTableView::Show(Events events, Moment after) {
  const bool isGift = now_.phase == Phase::ChoosePlayer;
  signImage->GetObject().SetActive(false);
  penalty_ = 0;
  for (std::size_t i = 0; i < events.size(); ++i) {
    const Event& event = events[i];
    if (const auto* dealt = std::get_if<CardsDealt<int>>(&event)) {
      co_await SetupCards(dealt->seat, dealt->cards);
      CountCards(dealt->seat);
    } else if (const auto* first = std::get_if<FirstCardLaid<int>>(&event)) {
      ShowDirection(after.direction);
      co_await EndDeal(first->card);
    } else if (const auto* played = std::get_if<CardPlayed<int>>(&event)) {
      co_await LayCard(*played, SeatAfter(events, i));
    } else if (const auto* taken = std::get_if<CardsTaken<int>>(&event)) {
      if (isGift) ShowSign("draw", taken->seat, 1);
      co_await TakeCards(*taken);
    } else if (std::holds_alternative<PileRenewed>(event)) {
      co_await MoveUsedCardToDeck();
    } else if (const auto* turned = std::get_if<DirectionChanged>(&event)) {
      ShowDirection(turned->direction);
      Play(AudioManager::instance->directionChanged);
      co_await Pause(pauses::newDirectionIsSeen);
    } else if (const auto* skipped = std::get_if<SeatSkipped>(&event)) {
      ShowSign("skip", skipped->seat);
      Play(AudioManager::instance->seatSkipped);
      co_await Pause(pauses::skipIsSeen);
    } else if (const auto* named = std::get_if<SuitNamed>(&event)) {
      co_await NameSuit(*named);
    } else if (std::holds_alternative<GameOver>(event)) {
      takesCards = false;
      ShowTurn({});
      co_await Pause(1);
    }
  }
  now_ = after;
  ShowOpenChoice();
}

void SheddingTableView::Restore(const std::vector<std::vector<int>>& hands, const std::vector<int>& played,
                                Moment now) {
  isSyncing = true;
  ClearHands();
  pile->DestroyChildren();
  ShowDeck(stockCards);
  for (std::size_t seat = 0; seat < hands.size(); ++seat) {
    SortCardRotation& hand = *Seat(static_cast<int>(seat)).hand;
    const bool isOwn = &hand == &Hand() && ShowsHand();
    for (const int card : hands[seat]) NewCard(hand.GetObject(), isOwn ? card : -1, isOwn);
    hand.Settle();
    CountCards(static_cast<int>(seat));
  }
  for (std::size_t i = played.size() - std::min(played.size(), mostOpenCards); i < played.size(); ++i) {
    // The played cards lie in a pile, each turned towards the player who has played it. When a game is restored, nobody
    // knows any more who that was, so the players are taken in turn.
    const int seat = static_cast<int>(i) % SeatCount();
    PutOnPile(NewCard(*pile, played[i], true), *Seat(seat).cardPlace);
  }
  Sort(false);
  EndSyncing();
  ShowDirection(now.direction);
  ShowSuit(now.suit);
  now_ = now;
  ShowOpenChoice();
  takesCards = true;
}

Routine SheddingTableView::EndDeal(int firstCard) {
  Sort(true);
  co_await Pause(pauses::handIsSeen);
  Card& card = DealCard(*pile, firstCard, true);
  PutOnPile(card, *Seat(0).cardPlace);
  PlayCardSound(card);
  ShowSuit(SuitOf(firstCard));
  ShowDeck(stockCards);
  co_await Pause(pauses::firstCardIsSeen);
  takesCards = true;
}

// --- Cards ---

std::vector<Ref<Card>> SheddingTableView::OpenCards() const {
  std::vector<Ref<Card>> cards;
  for (Card* card : pile->AllBelow<Card>()) {
    if (!card->GetObject().IsDying()) cards.emplace_back(card);
  }
  return cards;
}

Card* SheddingTableView::CardToFit() const {
  const std::vector<Ref<Card>> cards = OpenCards();
  return cards.empty() ? nullptr : cards.back().Get();
}

Words SheddingTableView::Refusal() const {
  const bool canPlay =
      std::ranges::any_of(Hand().Cards(), [](const Card* card) { return card->GetMark() == Card::Mark::Playable; });
  if (takeCardImage->IsActive() && !canPlay) return {.fa = "اول کارت بردارید", .en = "Draw first"};
  return HowToMatch();
}

void SheddingTableView::PutOnPile(Card& card, const Object& place) {
  card.target = place.LocalPosition().Xy();
  card.rot = place.LocalEuler().z;
  card.scale = place.LocalScale().Xy();
  card.speed = 4;
  if (const std::vector<Ref<Card>> open = OpenCards(); open.size() > mostOpenCards) open.front()->GetObject().Destroy();
}

Routine SheddingTableView::LayCard(CardPlayed<int> play, std::optional<int> next) {
  const CardPlayer& player = Seat(play.seat);
  Card& card = TakeFromHand(play.seat, play.card, *pile);
  PutOnPile(card, *player.cardPlace);
  const Sign sign = SignOf(play.card);
  Throw(card, sign.penalty > 2 ? Blow::Shines : sign.penalty > 0 ? Blow::Strikes : Blow::Lands);
  CountCards(play.seat);
  ShowSuit(SuitOf(play.card));
  co_await Pause(pauses::cardIsLaid);
  // If a card that makes the next player draw cards wins the game, nobody has to draw them.
  if (!sign.picture || (sign.penalty > 0 && !next)) co_return;
  penalty_ += sign.penalty;
  ShowSign(sign.picture, sign.penalty > 0 ? *next : play.seat, penalty_ != sign.told ? penalty_ : 0);
  if (sign.penalty == 0) co_return;
  // A player can avoid drawing cards by playing a matching card. Then the next player has to draw even more. Each time
  // a sound is played, and the number of cards is shown for a moment.
  Play(AudioManager::instance->zing);
  co_await Pause(pauses::penaltyIsSeen);
}

Routine SheddingTableView::TakeCards(CardsTaken<int> taken) {
  for (const int card : taken.cards) {
    ShowDeck(stockCards);
    co_await SetupCards(taken.seat, {card});
    CountCards(taken.seat);
  }
  if (Seat(taken.seat).index == 0) Sort(false);
  co_await Pause(pauses::drawnCardsAreSeen);
  drawnCards_ += static_cast<int>(taken.cards.size());
  // The game goes on meanwhile.
  if (drawnCards_ >= stockCards) StartRoutine(MoveUsedCardToDeck());
}

Routine SheddingTableView::MoveUsedCardToDeck() {
  drawnCards_ = 0;
  std::vector<Ref<Card>> used = OpenCards();
  if (used.empty()) co_return;
  used.pop_back();
  for (const Ref<Card>& card : used) {
    card->TurnOver(true);
    card->target = (mainDeckTable->Position() - pile->Position()).Xy();
    card->rot = 0;
  }
  AudioManager::instance->PlayRiffle();
  co_await Pause(pauses::cardsGather);
  for (const Ref<Card>& card : used) {
    if (card) card->GetObject().Destroy();
  }
}

Routine SheddingTableView::CardsUp(std::vector<std::vector<int>> hands) {
  for (const int seat : Seats()) {
    std::vector<Ref<Card>> cards;
    for (Card* card : Seat(seat).hand->Cards()) cards.emplace_back(card);
    const std::vector<int>& hand = hands.at(static_cast<std::size_t>(seat));
    for (std::size_t i = 0; i < std::min(cards.size(), hand.size()); ++i) {
      if (!cards[i] || !cards[i]->ShowsBack()) continue;
      cards[i]->Init(hand[i], deck.Face(hand[i]));
      cards[i]->TurnOver(false);
      AudioManager::instance->PlayCardTurn();
      co_await Seconds(0.1f);
    }
  }
  co_await CountCardsUp();
}

// --- What the cards do ---

void SheddingTableView::ShowDirection(Direction direction) {
  regularTurnCurrent->SetActive(direction == Direction::UnClockwise);
  reverseTurnCurrent->SetActive(direction == Direction::Clockwise);
}

void SheddingTableView::ShowSuit(int suit) {
  const Picture picture = SuitPicture(suit);
  openTrump->SetActive(!picture);
  chosenCard->GetObject().SetActive(static_cast<bool>(picture));
  if (!picture || chosenCard->picture == picture) return;
  chosenCard->picture = picture;
  chosenCard->GetObject().Get<Animation>().Play();
}

Routine SheddingTableView::NameSuit(SuitNamed named) {
  namedSuit->picture = SuitPicture(named.suit);
  suitNews->SetActive(true);
  Play(AudioManager::instance->hokmChoice);
  co_await Pause(pauses::suitIsRead);
  ShowSuit(named.suit);
}

void SheddingTableView::ShowSign(const std::string& picture, int seat, int count) {
  Object& sign = signImage->GetObject();
  signImage->picture = Picture::Named("tables/sign-" + picture);
  sign.SetPosition(Seat(seat).GetObject().Get("signPlace").Position());
  sign.SetActive(true);
  Animation& animation = sign.Get<Animation>();
  animation.Stop();
  animation.Play();
  signCount->GetObject().Parent()->SetActive(count > 0);
  signCount->text = "+" + std::to_string(count);
}

void SheddingTableView::ShowOpenChoice() {
  if (now_.debtor) ShowSign("draw", *now_.debtor, now_.penalty);
  if (now_.phase == Phase::ChoosePlayer) ShowSign("give", now_.turn);
  if (now_.phase != Phase::ChooseSuit) return;
  ShowSign(SuitSign(), now_.turn);
  chosenCard->GetObject().SetActive(false);
  openTrump->SetActive(true);
}

// --- The player's choices ---

void SheddingTableView::LetTakeCard(bool can) { takeCardImage->SetActive(can); }

void SheddingTableView::SetPlayerChoice() {
  if (SeatCount() == 2) {
    // With only two players, the opponent is chosen automatically. This has to wait for the next frame, because a game
    // that was just resumed doesn't accept any choice yet.
    StartRoutine([this]() -> Routine {
      co_await NextFrame();
      ChoosePlayer(PlacesFor(2).back());
    });
    return;
  }
  choosePlayerBg->SetActive(true);
  for (const int seat : Seats()) {
    if (Seat(seat).index != 0) Seat(seat).GetObject().Get("choice").SetActive(true);
  }
}

void SheddingTableView::EndChoice() {
  LetTakeCard(false);
  hokmChoice->SetActive(false);
  if (choosePlayerBg) choosePlayerBg->SetActive(false);
  for (const Ref<Player>& player : players) player->GetObject().Get("choice").SetActive(false);
}

void SheddingTableView::TakeCard() {
  if (takeCard) takeCard();
}

void SheddingTableView::SetHokm(int suit) {
  if (nameSuit) nameSuit(suit);
}

void SheddingTableView::ChoosePlayer(int place) {
  for (const int seat : Seats()) {
    if (Seat(seat).index == place && choosePlayer) return choosePlayer(seat);
  }
}

Words SheddingTableView::WordsFor(int count) const {
  const std::string number = std::to_string(count);
  return {.fa = number + " کارت", .en = number + (count == 1 ? " card" : " cards")};
}

void SheddingTableView::Clear() {
  CardTableView::Clear();
  pile->DestroyChildren();
  signImage->GetObject().SetActive(false);
  suitNews->SetActive(false);
  chosenCard->GetObject().SetActive(false);
  openTrump->SetActive(true);
  regularTurnCurrent->SetActive(false);
  reverseTurnCurrent->SetActive(false);
  EndChoice();
  for (const int seat : Seats()) ShowTricks(seat, 0);
  now_ = {.suit = -1};
  penalty_ = drawnCards_ = 0;
}

}  // namespace veloria
