#include "menu/CoinMove.h"

#include "engine/World.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(CoinMove)

void CoinMove::Describe(Type& type) {
  type.Field("speed", &CoinMove::speed);
  type.OptionalField("sparks", &CoinMove::sparks);
}

void CoinMove::Update() {
  if (!target) return;
  Object& coin = GetObject();
  const Vec2 place = coin.Position().Xy();
  const Vec2 way = target->Position().Xy() - place;
  const float step = speed * Time::DeltaTime();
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
