/*
 * Begins with the distance to the last star's place as an offset, which Animate shrinks to 0 in
 * 0.2 seconds.
 */
#include "ui/widgets/SlidingStar.h"

#include "engine/World.h"
#include "engine/animation/Curve.h"
#include "engine/platform/Motion.h"

namespace veloria {

VELORIA_COMPONENT(SlidingStar)

void SlidingStar::OnEnable() {
  Object& place = *GetObject().Parent();
  away_ = last_ && !Motion::isReduced ? last_->Position().x - place.Position().x : 0;
  part_ = 0;
  // Must follow the computation of away_, which would otherwise measure the distance from this
  // same place and get 0.
  last_ = place;
}

void SlidingStar::Animate() {
  if (part_ == 1) return;
  constexpr float seconds = 0.2f;
  part_ = std::min(part_ + Time::DeltaTime() / seconds, 1.0f);
  GetObject().SetLocalPosition({away_ * (1 - Curve(Curve::Ease::Out).Evaluate(part_)), 0});
}

}  // namespace veloria
