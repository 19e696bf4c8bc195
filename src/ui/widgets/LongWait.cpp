#include "ui/widgets/LongWait.h"

#include <algorithm>

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Group.h"

namespace veloria {

VELORIA_COMPONENT(LongWait)

void LongWait::OnEnable() {
  constexpr double unseenTime = 0.3;  // how long a wait must last until the page is seen, in seconds
  // The page may have been closed just now, to wait for the next thing. This is still the same wait for the player.
  if (!GetObject().Get<FadeOut>().Lingers()) seenFrom_ = Time::SinceStart() + unseenTime;
  Update();
}

void LongWait::Reveal() { seenFrom_ = std::min(seenFrom_, Time::SinceStart()); }

void LongWait::Update() {
  constexpr double appearTime = 0.12;
  GetObject().Get<Opacity>().value = Clamp01(static_cast<float>((Time::SinceStart() - seenFrom_) / appearTime));
}

}  // namespace veloria
