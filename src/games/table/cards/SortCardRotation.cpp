#include "games/table/cards/SortCardRotation.h"

#include <algorithm>
#include <numbers>

#include "engine/Describe.h"
#include "games/table/cards/Card.h"

namespace veloria {

namespace {

constexpr float ToRadians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

// The cards of a hand lie on a circle. Calculates how far a card reaches to the side if its distance from the circle's
// middle is `out` and its angle is `radians`.
float Reach(Vec2 size, float radians, float out) {
  const float turn = std::abs(radians);
  return out * std::sin(turn) + (size.x * std::cos(turn) + size.y * std::sin(turn)) / 2;
}

}  // namespace

VELORIA_COMPONENT(SortCardRotation)

void SortCardRotation::Describe(Type& type) {
  VELORIA_FIELDS(SortCardRotation, radius, step, spread, grow, lift, size, speed, delay);
}

std::vector<Card*> SortCardRotation::Cards() const {
  std::vector<Card*> cards;
  for (const auto& child : GetObject().Children()) {
    Card* card = child->Find<Card>();
    if (card && child->IsActive() && !child->IsDying()) cards.push_back(card);
  }
  return cards;
}

float SortCardRotation::Rise(const Card& card) const {
  // The selected card is larger, too, and would cover the player's name if it rose by the full height.
  if (card.isSelect) return lift / 2;
  if (card.GetMark() != Card::Mark::Playable) return 0;
  // Of two playable cards side by side, the selected one has to stand out.
  return std::ranges::any_of(Cards(), &Card::isSelect) ? lift / 5 : lift;
}

void SortCardRotation::Lay(Card& card, int place, int count) const {
  const Vec2 whole = card.GetObject().Size();
  const float gaps = static_cast<float>(std::max(count - 1, 1));
  float apart = std::min(step, spread / gaps);
  const float fullStep = spread / 12;
  const float cardSize = size * (1 + grow * Clamp01((apart - fullStep) / (step - fullStep)));
  // Positions the larger cards of a small hand so that their lower edges stay on one line, and that no card reaches
  // further to the side than in a full hand, since the screen may end there.
  const float middle = radius + (cardSize - size) * whole.y / 2;
  const float widest = Reach(whole * size, ToRadians(spread / 2), radius);
  const float wide = Reach(whole * cardSize, ToRadians(apart * gaps / 2), middle);
  if (wide > widest) apart -= 2 * (wide - widest) / ToRadians(radius) / gaps;

  const float angle = apart * (static_cast<float>(place) - static_cast<float>(count - 1) / 2);
  const float radians = ToRadians(angle);
  const float out = middle + Rise(card);
  card.speed = speed;
  card.rot = -angle;
  card.target = Vec2(std::sin(radians), std::cos(radians)) * out - Vec2(0, radius);
  card.scale = card.isSelect ? Vec2(1.1f, 1.2f) * cardSize : Vec2(cardSize, cardSize);
  const float over = Reach(whole * card.scale, radians, out) - widest;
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
    card->speed = speed;
    card->target = {};
    card->rot = rot;
  }
}

}  // namespace veloria
