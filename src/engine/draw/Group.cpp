#include "engine/draw/Group.h"

#include <algorithm>
#include <array>
#include <string_view>

#include "base/Error.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/DrawOrder.h"

namespace veloria {

VELORIA_COMPONENT(Mask)
VELORIA_COMPONENT(Opacity)
VELORIA_COMPONENT(FadeOut)
VELORIA_COMPONENT(SortingLayer)

namespace {

// From the lowest to the topmost; the first four lie below the whole interface. "WaitnigPlayer" is how stored data call
// the waiting player's layer.
constexpr std::array<std::string_view, 11> layers{"Background",    "Ground",   "Tiles", "Clouds", "Default", "Player",
                                                  "WaitnigPlayer", "Prestige", "Panel", "Shop",   "Video"};

// From "Default", where everything is that names no layer.
int LayerIndex(std::string_view name) {
  const auto found = std::find(layers.begin(), layers.end(), name);
  if (found == layers.end()) throw Error("there is no sorting layer \"" + std::string(name) + "\"");
  return static_cast<int>(found - std::find(layers.begin(), layers.end(), "Default"));
}

}  // namespace

void Mask::Enclose(DrawOrder& order) { order.AddClip(GetObject().LocalRect(), radius, fade); }

void Mask::Describe(Type& type) { type.Field("radius", &Mask::radius); }

void Opacity::Enter(DrawOrder& order) {
  order.state.opacity *= std::clamp(value, 0.0f, 1.0f);
  order.state.takesTouches &= takesTouches;
}

void Opacity::Describe(Type& type) { VELORIA_FIELDS(Opacity, value, takesTouches); }

void FadeOut::OnDisable() { hiddenAt_ = Time::SinceStart(); }

bool FadeOut::Lingers() const { return hiddenAt_ >= 0 && Time::SinceStart() - hiddenAt_ < duration; }

void FadeOut::Enter(DrawOrder& order) {
  if (GetObject().IsShown()) return;
  order.state.opacity *= 1 - static_cast<float>((Time::SinceStart() - hiddenAt_) / duration);
  order.state.takesTouches = false;
}

void FadeOut::Describe(Type& type) { type.Field("duration", &FadeOut::duration); }

void SortingLayer::Enter(DrawOrder& drawOrder) {
  drawOrder.state.layer = LayerIndex(layer);
  drawOrder.state.order = order;
}

void SortingLayer::Describe(Type& type) { VELORIA_FIELDS(SortingLayer, layer, order); }

}  // namespace veloria
