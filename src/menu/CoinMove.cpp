/*
 * Moves a won coin or ticket in two phases, chosen anew each frame by whether a target is set:
 * first an arc in local coordinates, then a straight flight during which it shrinks and at whose
 * end it destroys itself.
 */
#include "menu/CoinMove.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(CoinMove)

void CoinMove::Describe(Type& type) {
  VELORIA_FIELDS(CoinMove, speed);
  VELORIA_OPTIONAL_FIELDS(CoinMove, sparks);
}

void CoinMove::Toss(Vec2 place, float seconds) {
  place_ = place;
  seconds_ = seconds;
  GetObject().SetLocalPosition({});
}

void CoinMove::Update() {
  Object& coin = GetObject();
  if (!target) {
    if (seconds_ <= 0) return;
    constexpr float height = 120;
    tossed_ = std::min(tossed_ + Time::DeltaTime(), seconds_);
    const float part = tossed_ / seconds_;
    // The added height is 0 at both ends of the arc and peaks at 120 when `part` is 0.5.
    coin.SetLocalPosition(place_ * part + Vec2{0, 4 * height * part * (1 - part)});
    return;
  }
  const Vec2 place = coin.Position().Xy();
  const Vec2 way = target->Position().Xy() - place;
  const float step = speed * Time::DeltaTime();
  // A remaining way of at most one step counts as arrival, so the coin can't overshoot and the
  // division below never meets zero.
  if (way.Length() > step) {
    coin.SetPosition(place + way * (step / way.Length()));
    coin.SetLocalScale(coin.LocalScale() * (1 - Clamp01(Time::DeltaTime())));
    return;
  }
  PlaySound(AudioManager::instance->collectCoin);
  if (sparks) Object::Copy(*sparks, target.Get()).SetActive(true);
  coin.Destroy();
}

}  // namespace veloria
