#include "ui/widgets/UpperEdge.h"

#include "engine/World.h"

namespace veloria {

VELORIA_COMPONENT(UpperEdge)

namespace {

std::vector<Ref<UpperEdge>>& There() {
  static std::vector<Ref<UpperEdge>> there;
  return there;
}

}  // namespace

void UpperEdge::Awake() {
  std::erase_if(There(), [](const Ref<UpperEdge>& one) { return !one; });
  There().emplace_back(this);
}

bool UpperEdge::IsFree() {
  return std::ranges::none_of(There(), [](const Ref<UpperEdge>& one) { return one && one->IsShown(); });
}

float UpperEdge::TakenBeside(const Object& own) {
  float taken = 0;
  for (const Ref<UpperEdge>& one : There()) {
    if (!one || !one->IsShown() || &one->GetObject() == &own) continue;
    // Uses the final size of a message that is already on the screen, because it may still be growing while it appears.
    const Object& other = one->GetObject();
    taken = std::max(taken, World::Get().view.y / 2 - other.Position().y - other.LocalRect().y);
  }
  return taken;
}

}  // namespace veloria
