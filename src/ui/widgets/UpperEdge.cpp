#include "ui/widgets/UpperEdge.h"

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

}  // namespace veloria
