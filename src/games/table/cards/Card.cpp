#include "games/table/cards/Card.h"

#include <cmath>

#include "engine/Describe.h"
#include "engine/World.h"
#include "games/table/cards/CardPlayer.h"
#include "games/table/cards/CardTableView.h"

namespace veloria {

VELORIA_COMPONENT(Card)

void Card::Describe(Type& type) {
  VELORIA_FIELDS(Card, image, backSide, speed);
  VELORIA_OPTIONAL_FIELDS(Card, edge, veil, taken, dark);
  VELORIA_OPERATIONS(Card, ChooseCard);
}

void Card::Init(int newIndex, const Picture& face) {
  index = newIndex;
  image->picture = face;
  GetObject().name = face.Name().substr(face.Name().rfind('/') + 1);
}

void Card::ToggleBackCard(bool showsBack) {
  showsBack_ = showsBack;
  Tilt(0);
}

void Card::TurnOver(bool showsBack) {
  if (std::exchange(showsBack_, showsBack) != showsBack) Tilt(180);
}

void Card::Tilt(float degrees) {
  flip_ = degrees;
  Place();
}

void Card::Pulse() {
  StartRoutine([this]() -> Routine {
    const Vec2 usual = scale;
    const Vec2 large = usual * 1.15f;
    scale = large;
    co_await Seconds(0.12f);
    // The card was enlarged for a moment to stand out. If it was sent elsewhere meanwhile, it already has another size
    // and keeps it.
    if (scale == large) scale = usual;
  });
}

void Card::SetMark(Mark mark) {
  mark_ = mark;
  if (edge) edge->SetActive(mark == Mark::Playable || mark == Mark::Best);
  if (veil) veil->SetActive(mark == Mark::Veiled);
  for (const Ref<Object>& sign : taken) sign->SetActive(mark == Mark::Taken);
  if (dark) dark->SetActive(mark == Mark::Dark);
}

void Card::Arrive() {
  velocity_ = {};
  angle_ = rot;
  flip_ = 0;
  GetObject().SetLocalPosition(target);
  GetObject().SetLocalScale(Vec3(scale, 1));
  Place();
}

void Card::Place() {
  const bool isBeyond = flip_ > 90;
  const bool seesBack = showsBack_ != isBeyond;
  backSide->GetObject().SetActive(seesBack);
  image->GetObject().SetActive(!seesBack);
  GetObject().SetLocalEuler({0, isBeyond ? flip_ - 180 : flip_, angle_});
}

void Card::Update() {
  Object& object = GetObject();
  const float deltaTime = Time::DeltaTime();
  // The speed of a moving card is given per frame of a sixtieth of a second, but converted to the time that has really
  // passed, so that cards take the same time on slow machines.
  object.SetLocalPosition(SmoothDamp(object.LocalPosition().Xy(), target, velocity_, speed / 60, deltaTime));
  object.SetLocalScale(Lerp(object.LocalScale(), Vec3(scale, 1), Clamp01(deltaTime * speed * 5)));
  // Turns the card to its new angle by the shorter way round.
  angle_ += std::remainder(rot - angle_, 360.0f) * Clamp01(deltaTime * speed * 2);
  flip_ = Lerp(flip_, 0, Clamp01(deltaTime * speed * 3));
  Place();
}

void Card::ChooseCard() {
  CardTableView* table = GetObject().FindAbove<CardTableView>();
  if (!table || (table->tapCard && table->tapCard(*this))) return;
  const CardPlayer* owner = GetObject().FindAbove<CardPlayer>();
  // A tap can only play a card of the player's own hand, not one that lies on the table or belongs to somebody else.
  const bool isInHand = owner && owner->index == 0;
  if (!isInHand || ShowsBack() || !table->takesCards) return;
  if (mark_ == Mark::Veiled) return table->RefuseCard();
  table->TakeBackRefusal();
  const bool isPlayed = isSelect && table->playCard && table->playCard(*this);
  if (isPlayed) table->playedCard = index;
  for (Card* card : owner->hand->Cards()) card->isSelect = card == this && !isPlayed;
  owner->hand->Settle();
}

}  // namespace veloria
