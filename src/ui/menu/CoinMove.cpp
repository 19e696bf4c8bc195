/*
 * Each frame Update asks MenuCounters where the coin would land. Without a landing the coin is
 * invisible and its movement pauses; with one it plays the jump that Toss set up or, once Call was
 * made, flies to the landing and destroys itself there.
 */
#include "ui/menu/CoinMove.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Group.h"
#include "ui/menu/MenuCounters.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(CoinMove)

void CoinMove::Describe(Type& type) {
  VELORIA_FIELDS(CoinMove, speed);
  VELORIA_OPTIONAL_FIELDS(CoinMove, sparks);
}

void CoinMove::Toss(Vec2 from, Vec2 to) {
  from_ = from;
  to_ = to;
  tossed_ = 0;
  GetObject().SetLocalPosition(from);
}

void CoinMove::Update() {
  Object& coin = GetObject();
  const Ref<Object> landing = MenuCounters::instance->Landing(target, gift);
  coin.Get<Opacity>().value = landing ? 1 : 0;
  if (!landing) return;
  if (!isCalled_) {
    if (tossed_ == 1) return;
    constexpr float height = 120, seconds = 0.25f;
    tossed_ = std::min(tossed_ + Time::DeltaTime() / seconds, 1.0f);
    // The height follows 4 * t * (1 - t), which is 0 at both ends and 1 at t = 0.5, where the coin
    // is 120 above the straight line.
    return coin.SetLocalPosition(Lerp(from_, to_, tossed_) + Vec2{0, 4 * height * tossed_ * (1 - tossed_)});
  }
  const Vec2 place = coin.Position().Xy();
  const Vec2 way = landing->Position().Xy() - place;
  const float step = speed * Time::DeltaTime();
  // A way no longer than this frame's step counts as arrival, so the coin doesn't overshoot.
  if (way.Length() > step) {
    coin.SetPosition(place + way * (step / way.Length()));
    coin.SetLocalScale(coin.LocalScale() * (1 - Clamp01(Time::DeltaTime())));
    return;
  }
  PlaySound(AudioManager::instance->collectCoin);
  if (sparks) Object::Copy(*sparks, landing.Get()).SetActive(true);
  if (Animation* answer = landing->Find<Animation>(); answer && !answer->IsPlaying()) answer->Play();
  coin.Destroy();
}

}  // namespace veloria
