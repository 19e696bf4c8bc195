/*
 * Shows what happens at a four-seat card table: cards leave the deck for the hands, go from there
 * to the trick and then to the trick's winner. A card is moved by changing its parent and its
 * target, and the routines wait while it glides. `isSyncing` is shared by nearly all of this:
 * while it is set, waits, sounds and news are skipped and cards arrive at once, so a saved game
 * can be replayed quickly. Seat 0 is the player; the cards of the other seats have no identity
 * until they are played.
 */
#include "games/cardtable/CardTableView.h"

#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "games/cardtable/AiPlayers.h"
#include "games/cardtable/Card.h"
#include "games/cardtable/CardFaces.h"
#include "games/cardtable/Player.h"
#include "rooms/BasePlayer.h"
#include "social/AvatarUtil.h"
#include "ui/UIManager.h"
#include "ui/language/LanguageManager.h"
#include "ui/menu/VFXManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

namespace {

// Seconds between two dealt cards, and between two seats.
constexpr float cardMoveSpeed = 0.06f;
constexpr float cardMoveTonextPlayer = 0.12f;

}  // namespace

void CardTableView::Describe(Type& type) {
  type.OptionalField("player01", &CardTableView::player01);
  type.OptionalField("player02", &CardTableView::player02);
  type.OptionalField("player03", &CardTableView::player03);
  type.OptionalField("player04", &CardTableView::player04);
  type.OptionalField("mainDeckTable", &CardTableView::mainDeckTable);
  type.OptionalField("mainDeckCount", &CardTableView::mainDeckCount);
  type.OptionalField("trickCards", &CardTableView::trickCards);
  type.OptionalField("cutSparks", &CardTableView::cutSparks);
  type.OptionalField("tmpPlaces", &CardTableView::tmpPlaces);
  type.OptionalField("yourTurn", &CardTableView::yourTurn);
  type.OptionalField("tableNews", &CardTableView::tableNews);
  type.OptionalField("tableNewsText", &CardTableView::tableNewsText);
  type.OptionalField("swapPanel", &CardTableView::swapPanel);
}

// Seats run from 0 to 3; at() throws on any other index. The array is a temporary, but the result
// refers to the Player itself and outlasts it.
Player& CardTableView::Seat(int index) const {
  return *std::array{player01, player02, player03, player04}.at(static_cast<std::size_t>(index));
}

// Ends without waiting during a replay, so routines that pause through it need no case of their
// own for `isSyncing`.
Routine CardTableView::Pause(float seconds) {
  if (!isSyncing) co_await Seconds(seconds);
}

void CardTableView::Play(const Sound& sound) const {
  if (!isSyncing) AudioManager::instance->PlayAudioEffect(sound);
}

void CardTableView::TableInit() {
  UIManager& ui = *UIManager::instance;
  for (const Ref<Object>& screen : {ui.mainMenu, ui.gameMode}) {
    if (screen) screen->SetActive(false);
  }
  ui.table->SetActive(true);
}

void CardTableView::ChangePage() {
  swapPanel->Play();
  Play(AudioManager::instance->startGame);
}

bool CardTableView::IsChangingPage() const { return swapPanel->GetObject().IsShown(); }

// An empty `seat` equals no index, so it switches off the turn marks of all four seats and the
// player's notice.
void CardTableView::ShowTurn(std::optional<int> seat) {
  for (int i = 0; i < 4; ++i) Seat(i).turn->SetActive(i == seat);
  yourTurn->SetActive(seat == 0);
}

void CardTableView::ShowTableNews(const std::string& en, const std::string& fa) {
  if (isSyncing) return;
  tableNewsText->Set(fa, en);
  // ClearTable may have hidden the news, so its object is activated before the animation plays.
  tableNews->GetObject().SetActive(true);
  tableNews->Stop();
  tableNews->Play();
}

Card& CardTableView::NewCard(Object& parent, int index, bool isOpen) const {
  Card& card = Instantiate("main/table-card", &parent).Get<Card>();
  // With a negative index Init is skipped: the card keeps the index -1 and gets no face.
  if (index >= 0) card.Init(index, CardFace(index, skin));
  card.ToggleBackCard(!isOpen);
  return card;
}

// Deals one card after another and lowers the shown deck by one each time, so ShowDeck must have
// set the count before: from 52, a packet of five leaves 47. `cards` is taken by value because the
// routine goes on reading it after its first wait, when the caller's list may be gone.
Routine CardTableView::SetupCards(int seat, rules::Cards cards) {
  SortCardRotation& hand = *Seat(seat).hand;
  for (const rules::Card rule : cards) {
    // Cards of other seats get -1 instead of their real index, so PutOnTable has to give them
    // their identity when they are played.
    Card& card = NewCard(*mainDeckTable, seat == 0 ? rule.Index() : -1, seat == 0);
    card.GetObject().SetLocalScale(0.4f);
    card.GetObject().SetParent(&hand.GetObject());
    hand.Settle();
    ShowDeck(deckCount_ - 1);
    if (isSyncing) {
      card.Arrive();
    } else {
      AudioManager::instance->PlayRandomDistAuio();
    }
    co_await Pause(cardMoveSpeed);
  }
  co_await Pause(cardMoveTonextPlayer);
}

void CardTableView::ShowDeck(int cards) {
  deckCount_ = cards;
  // The deck disappears with its last card, so a count of 0 also serves to hide it.
  mainDeckTable->SetActive(cards > 0);
  mainDeckCount->text = std::to_string(cards);
}

void CardTableView::Sort(bool flips) {
  SortCardRotation& hand = *Seat(0).hand;
  std::vector<Card*> cards = hand.Cards();
  std::stable_sort(cards.begin(), cards.end(), [](const Card* a, const Card* b) { return a->index > b->index; });
  // Moving each card behind its siblings in turn leaves them in sorted order, highest index first:
  // 3, 40, 17 becomes 40, 17, 3.
  for (Card* card : cards) card->GetObject().MoveLast();
  if (isSyncing) {
    hand.Settle();
    return;
  }
  hand.ChangePos(50, flips);
  if (flips) AudioManager::instance->PlayBoooor();
}

// Shrinks the cards of seats 1 to 3 to nothing at their players' pictures. ResetPos comes first,
// so that the targets and scales set in the loop are the ones that stay.
void CardTableView::TuckHands() {
  for (int seat = 1; seat < 4; ++seat) {
    SortCardRotation& hand = *Seat(seat).hand;
    hand.ResetPos(0);
    for (Card* card : hand.Cards()) {
      // A target is measured within the card's parent, hence the difference: a picture at (300,
      // 200) and a hand at (100, 50) give (200, 150).
      card->target = (Seat(seat).basePlayer->GetObject().Position() - hand.GetObject().Position()).Xy();
      card->scale = {0, 0};
    }
  }
}

// Marks the whole hand of seat 0; an empty list veils all of it. The cards must have real indexes,
// since each is turned back into a card of the rules. SetCardsColor takes the marks away again.
void CardTableView::CheckAvaiableCards(const rules::Cards& playable) {
  SortCardRotation& hand = *Seat(0).hand;
  for (Card* card : hand.Cards()) {
    const bool isPlayable = std::ranges::find(playable, rules::Card::At(card->index)) != playable.end();
    card->SetMark(isPlayable ? Card::Mark::Playable : Card::Mark::Veiled);
    if (!isPlayable) card->isSelect = false;  // raised before it was known what would be led
  }
  hand.Settle();
}

void CardTableView::SetCardsColor() {
  SortCardRotation& hand = *Seat(0).hand;
  for (Card* card : hand.Cards()) card->SetMark(Card::Mark::None);
  hand.Settle();
}

// Moves a card from its seat's hand to the trick. The hand must not be empty, because its last
// card is used when no index matches.
void CardTableView::PutOnTable(const rules::CardPlayed& play) {
  const Player& player = Seat(play.seat);
  const std::vector<Card*> held = player.hand->Cards();
  const int index = play.card.Index();
  const auto found = std::find_if(held.begin(), held.end(), [&](const Card* card) { return card->index == index; });
  // The hidden cards of other seats have the index -1 and match nothing, so any of them can stand
  // in; Init then makes it the card that was played.
  Card& card = found != held.end() ? **found : *held.back();

  card.Init(index, CardFace(index, skin));
  card.TurnOver(false);
  card.isSelect = false;
  card.GetObject().SetParent(trickCards.Get());
  const Object& place = *player.cardPlace;
  // The local position of the seat's place is used unchanged below `trickCards`, which fits as
  // long as the parents of both share their origin and scale.
  card.target = place.LocalPosition().Xy();
  card.rot = place.LocalEuler().z + static_cast<float>(World::Get().random.Range(-3, 4));
  card.scale = place.LocalScale().Xy();
  card.speed = 4;
  // The earlier best card keeps its mark unless this play beats it. The new card already lies
  // below `trickCards` and is cleared along with the others, so its own mark has to be set after
  // this loop.
  if (play.holdsTrick) {
    for (Card* other : TrickCards()) other->SetMark(Card::Mark::None);
  }
  card.SetMark(play.holdsTrick ? Card::Mark::Best : Card::Mark::None);
  player.hand->Settle();
  // Comes after Settle, so that the tucked targets are the last ones set for the remaining cards.
  if (play.seat != 0) TuckHands();
  if (isSyncing) {
    card.Arrive();
  } else {
    AudioManager::instance->PlayCard();
  }
}

// Takes the first card below `trickCards` for the led one, which relies on PutOnTable adding them
// in the order of play. Without a card on the table nothing happens.
void CardTableView::PointOutLed() {
  if (const std::vector<Card*> cards = TrickCards(); !cards.empty()) cards.front()->GetObject().SetLocalScale(1.2f);
}

// Must follow PutOnTable, since it takes the last card of the trick without checking that there is
// one. The sound is heard even when visual effects are turned off.
void CardTableView::ShakeTable() {
  if (isSyncing) return;
  Play(AudioManager::instance->breake);
  if (VFXManager::CurrentVFXMode() == VFXMode::None) return;
  Card& card = *TrickCards().back();
  card.GetObject().SetLocalScale(1.3f);
  // The card may still be on its way, so the sparks are placed at its target and not where it is
  // now.
  cutSparks->GetObject().SetPosition(trickCards->Position() + Vec3(card.target));
  cutSparks->Play();
  UIManager::instance->TabelShake();
}

std::vector<Card*> CardTableView::TrickCards() const { return trickCards->AllBelow<Card>(); }

// Gathers the trick in the middle for 0.35 seconds, then sends it closed and shrinking to the
// winner for 0.32 seconds. During a replay the cards are just removed.
Routine CardTableView::MoveWinnerCards(int seat) {
  const Player& winner = Seat(seat);
  if (!isSyncing) {
    for (Card* card : TrickCards()) {
      card->target = {};
      card->rot = 0;
    }
    co_await Seconds(0.35f);
    AudioManager::instance->PlayRandomTakeCards();
    // The cards are listed again after the wait, so no pointers from before it are used.
    for (Card* card : TrickCards()) {
      card->TurnOver(true);
      card->SetMark(Card::Mark::None);
      card->target = winner.basePlayer->GetObject().Position().Xy();
      card->scale = {0.15f, 0.15f};
    }
    co_await Seconds(0.32f);
  }
  // Removes the cards as soon as the wait is over, so a shorter wait would make them vanish on
  // their way.
  trickCards->DestroyChildren();
}

// Takes the total, not an increase. A total of 0 is written without the animation, which keeps
// ClearWinCardsPlace quiet.
void CardTableView::ShowTricks(int seat, int tricks) {
  Text& label = *Seat(seat).tricks;
  label.text = std::to_string(tricks);
  if (tricks > 0 && !isSyncing) label.GetObject().Get<Animation>().Play();
}

// Leaves the hands alone; ClearHands empties those, so a fresh start needs both.
void CardTableView::ClearTable() {
  for (const Ref<Object>& place : {trickCards, tmpPlaces}) place->DestroyChildren();
  yourTurn->SetActive(false);
  tableNews->GetObject().SetActive(false);
}

void CardTableView::ClearHands() {
  for (int seat = 0; seat < 4; ++seat) Seat(seat).hand->GetObject().DestroyChildren();
}

void CardTableView::ClearWinCardsPlace() {
  for (int seat = 0; seat < 4; ++seat) ShowTricks(seat, 0);
}

// Needs at least three indexes, one for each computer player: seat 1 reads entry 0, seat 3 reads
// entry 2. With fewer, at() throws.
void CardTableView::OfflinePlayersSetup(const std::vector<int>& playerIndexes) {
  const bool isFarsi = LanguageManager::IsFarsi();
  for (int seat = 0; seat < 4; ++seat) {
    Player& player = Seat(seat);
    BasePlayer& widget = *player.basePlayer;
    player.isBot = seat != 0;
    if (seat == 0) {
      player.id = Preferences::GetString("client_id");
      player.name = Preferences::GetString("name", isFarsi ? "مهمان" : "Guest");
      widget.avatarImage->picture = AvatarUtil::GetSelectedAvatar();
    } else {
      // A saved game may come from an edition with more people.
      const std::size_t place = static_cast<std::size_t>(playerIndexes.at(static_cast<std::size_t>(seat) - 1));
      // The remainder keeps the place within the list: with 12 people, place 14 gives person 2.
      const AiPlayer& person = AiPlayers()[place % AiPlayers().size()];
      // The seat is part of the id, so one person sitting at two seats still has two different
      // ids.
      player.id = "bot_" + person.en + "_" + std::to_string(seat);
      player.name = isFarsi ? person.fa : person.en;
      widget.avatarImage->picture = person.avatar;
    }
    widget.isBot = player.isBot;
    widget.playerIndex = seat;
    widget.playerId = player.id;
    widget.ShowName(player.name);
  }
}

// Copies names and pictures from the seats, so these must have been set up before. Seat 0 fills
// "player01", seat 3 fills "player04", and `points` starts with the player's team.
void CardTableView::ShowPlayersOn(const Object& result, std::array<int, 2> points) const {
  for (int seat = 0; seat < 4; ++seat) {
    const Object& player = result.Get("player0" + std::to_string(seat + 1));
    player.Get("face").Get<Image>().picture = Seat(seat).basePlayer->avatarImage->picture;
    player.Get("player").Get<Text>().text = Seat(seat).name;
  }
  result.Get("ours").Get<Text>().text = std::to_string(points[0]);
  result.Get("theirs").Get<Text>().text = std::to_string(points[1]);
}

}  // namespace veloria
