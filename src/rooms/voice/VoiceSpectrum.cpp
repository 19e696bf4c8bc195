/*
 * Fills the row once, at the start, with 34 bars of equal width and random heights between 5 and
 * 30; no sound is read, and nothing moves them afterwards.
 */
#include "rooms/voice/VoiceSpectrum.h"

#include "engine/World.h"
#include "engine/draw/Box.h"

namespace veloria {

VELORIA_COMPONENT(VoiceSpectrum)

void VoiceSpectrum::Start() {
  constexpr int count = 34;
  for (int i = 0; i < count; ++i) {
    Object& bar = Object::Create("bar", bars.Get());
    bar.Add<Box>().fill = Color{0.37f, 0.83f, 0.8f, 0.55f};
    bar.SetSizeDelta({5, static_cast<float>(World::Get().random.Range(5, 30))});
  }
}

}  // namespace veloria
