/*
 * Sets the row's width at Start, and enables scrolling from a routine that OnEnable starts. If
 * children are shown or hidden later, FitContent must be called again.
 */
#include "ui/widgets/FixWidth.h"

#include "engine/Describe.h"
#include "ui/lists/scrolling/SnapScrollHelper.h"

namespace veloria {

VELORIA_COMPONENT(FixWidth)

void FixWidth::Describe(Type& type) {
  VELORIA_FIELDS(FixWidth, rectTransform, contentWidth);
  VELORIA_OPTIONAL_FIELDS(FixWidth, directionalScrollSnap);
  VELORIA_OPERATIONS(FixWidth, FitContent);
}

void FixWidth::FitContent() {
  constexpr float height = 300;
  const auto& children = GetObject().Children();
  // Hidden children take no room: 4 shown out of 6, at a contentWidth of 200, make the row 800
  // wide.
  const auto shown =
      std::count_if(children.begin(), children.end(), [](const auto& child) { return child->IsShown(); });
  rectTransform->SetSize({contentWidth * static_cast<float>(shown), height});
}

void FixWidth::OnEnable() {
  StartRoutine([this]() -> Routine {
    for (int frame = 0; frame < 3; ++frame) co_await EndOfFrame();
    if (directionalScrollSnap) directionalScrollSnap->SetEnabled(true);
  });
}

}  // namespace veloria
