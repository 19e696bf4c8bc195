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

// The names of the sorting layers from the lowest to the topmost. Those before "Default" lie below the whole interface.
// "LastPage" holds the page that the player has just left. "WaitnigPlayer" is misspelled in stored data, too.
constexpr std::array<std::string_view, 12> layers{"Background", "Ground",  "Tiles",  "Clouds",
                                                  "LastPage",   "Default", "Player", "WaitnigPlayer",
                                                  "Prestige",   "Panel",   "Shop",   "Video"};

static_assert(layers[4] == "LastPage" && layers[4 - DrawOrder::lastPage] == "Default");

// Finds the number of a sorting layer. "Default", to which everything without a layer belongs, has the number 0.
int LayerIndex(std::string_view name) {
  const auto found = std::find(layers.begin(), layers.end(), name);
  if (found == layers.end()) throw Error("there is no sorting layer \"" + std::string(name) + "\"");
  return static_cast<int>(found - std::find(layers.begin(), layers.end(), "Default"));
}

}  // namespace

void Mask::Enclose(DrawOrder& order) { order.AddClip(GetObject().LocalRect(), radius, fade); }

void Mask::Describe(Type& type) {
  VELORIA_FIELDS(Mask, radius);
  type.Attribute<Mask>("fadeSides", [](Mask& mask, const FieldContext& context, const std::string& text) {
    Vec2 sides;
    ReadField(context, &text, sides);
    mask.fade = {sides.x, sides.y, false};
  });
}

void Opacity::Enter(DrawOrder& order) {
  order.state.opacity *= std::clamp(value, 0.0f, 1.0f);
  order.state.takesTouches &= takesTouches;
}

void Opacity::Describe(Type& type) { VELORIA_FIELDS(Opacity, value, takesTouches); }

void FadeOut::OnEnable() {
  if (isPage) newPageAt_ = Time::SinceStart();
}

void FadeOut::OnDisable() { hiddenAt_ = Time::SinceStart(); }

bool FadeOut::Lingers() const {
  const bool isForgotten = isPage && newPageAt_ > hiddenAt_;
  return hiddenAt_ >= 0 && !isForgotten && Time::SinceStart() - hiddenAt_ < duration;
}

void FadeOut::Enter(DrawOrder& order) {
  if (GetObject().IsShown()) return;
  order.state.takesTouches = false;
  if (isPage && newPageAt_ == hiddenAt_) {
    order.state.layer = DrawOrder::lastPage;
  } else {
    order.state.opacity *= 1 - static_cast<float>((Time::SinceStart() - hiddenAt_) / duration);
  }
}

void FadeOut::Describe(Type& type) { VELORIA_FIELDS(FadeOut, duration, isPage); }

void SortingLayer::Enter(DrawOrder& drawOrder) {
  drawOrder.state.layer = LayerIndex(layer);
  drawOrder.state.order = order;
}

void SortingLayer::Describe(Type& type) { VELORIA_FIELDS(SortingLayer, layer, order); }

}  // namespace veloria
