/*
 * Turns the shown child cards into a fan by giving each a target, a rotation, a scale and a speed.
 * Settle does this for all at once, ChangePos one after the other in a routine, and ResetPos sends
 * them all to one point. Each stops the routine that is still running before it sets targets, or
 * an older pass would overwrite the newer places.
 */
#include "games/cardtable/SortCardRotation.h"

#include <numbers>

#include "games/cardtable/Card.h"

namespace veloria {

namespace {

constexpr float ToRadians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

// How far to the side of the fan a card of this size comes, so far out and turned so much.
float Reach(Vec2 size, float radians, float out) {
  // Half the width of the turned card plus the sideways shift of its centre: an unturned card 100
  // wide reaches 50.
  const float turn = std::abs(radians);
  return out * std::sin(turn) + (size.x * std::cos(turn) + size.y * std::sin(turn)) / 2;
}

}  // namespace

VELORIA_COMPONENT(SortCardRotation)

void SortCardRotation::Describe(Type& type) {
  type.Field("radius", &SortCardRotation::radius);
  type.Field("step", &SortCardRotation::step);
  type.Field("spread", &SortCardRotation::spread);
  type.Field("grow", &SortCardRotation::grow);
  type.Field("lift", &SortCardRotation::lift);
  type.Field("size", &SortCardRotation::size);
  type.Field("speed", &SortCardRotation::speed);
  type.Field("delay", &SortCardRotation::delay);
}

std::vector<Card*> SortCardRotation::Cards() const {
  std::vector<Card*> cards;
  for (const auto& child : GetObject().Children()) {
    Card* card = child->Find<Card>();
    // Hidden and dying cards take no place, so the fan closes up without them.
    if (card && child->IsActive() && !child->IsDying()) cards.push_back(card);
  }
  return cards;
}

void SortCardRotation::Lay(Card& card, int place, int count) const {
  // Four cards could lie 28.3 / 3 = 9.4 degrees apart but get the step of 5.6; thirteen get 28.3 /
  // 12 = 2.36. A single card must not divide by zero.
  const float apart = count > 1 ? std::min(step, spread / static_cast<float>(count - 1)) : step;
  const float fullStep = spread / 12;
  const float halfFan = apart * static_cast<float>(count - 1) / 2;
  const float angle = apart * static_cast<float>(place) - halfFan;
  const float radians = ToRadians(angle);
  const Vec2 outward{std::sin(radians), std::cos(radians)};
  // 0 with the thirteen cards of a full hand and 1 at a full step: eight cards lie 4.04 degrees
  // apart, which gives about 0.52.
  const float room = Clamp01((apart - fullStep) / (step - fullStep));
  const float cardSize = size * (1 + grow * room);
  const Vec2 whole = card.GetObject().Size();
  // Larger cards stand on the same line as others.
  const float middle = radius + (cardSize - size) * whole.y / 2;
  const float out = middle + (card.GetMark() == Card::Mark::Playable || card.isSelect ? lift : 0);

  card.isMove = true;
  card.speed = speed;
  card.rot = -angle;
  // Taking the radius off puts the origin at the top of the circle, where an unlifted middle card
  // of normal size lies.
  card.target = outward * out - Vec2(0, radius);
  card.scale = card.isSelect ? Vec2(1.1f, 1.2f) * cardSize : Vec2(cardSize, cardSize);

  // One that stands out comes no further to the side than the fan: the screen may end there.
  const float over = Reach(whole * card.scale, radians, out) - Reach(whole * cardSize, ToRadians(halfFan), middle);
  // The shift is at most the card's own distance from the middle, so it can't cross to the other
  // side.
  if (over > 0) card.target.x -= std::copysign(std::min(over, std::abs(card.target.x)), card.target.x);
}

void SortCardRotation::Settle() {
  sorting_.Stop();
  const std::vector<Card*> cards = Cards();
  for (std::size_t i = 0; i < cards.size(); ++i) {
    Lay(*cards[i], static_cast<int>(i), static_cast<int>(cards.size()));
  }
}

void SortCardRotation::ChangePos(float tilt, bool flips) {
  if (!IsShown()) return;
  sorting_.Stop();
  sorting_ = StartRoutine(SortRotation(tilt, flips));
}

Routine SortCardRotation::SortRotation(float tilt, bool flips) {
  // Cards may vanish during the waits, so each is checked again; the others keep the places
  // counted at the start.
  std::vector<Ref<Card>> cards;
  for (Card* card : Cards()) cards.emplace_back(card);
  for (std::size_t i = 0; i < cards.size(); ++i) {
    if (!cards[i]) continue;
    Lay(*cards[i], static_cast<int>(i), static_cast<int>(cards.size()));
    if (flips) cards[i]->Tilt(tilt);
    co_await Seconds(delay);
  }
}

void SortCardRotation::ResetPos(float rot) {
  sorting_.Stop();
  for (Card* card : Cards()) {
    card->isMove = true;
    card->speed = speed;
    card->target = {};
    card->rot = rot;
  }
}

}  // namespace veloria
