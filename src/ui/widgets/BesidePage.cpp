/*
 * Leaves out its children while the view isn't wider than the page, and hastens the fading of
 * covering pictures.
 */
#include "ui/widgets/BesidePage.h"

#include <algorithm>

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/DrawOrder.h"

namespace veloria {

VELORIA_COMPONENT(BesidePage)

void BesidePage::Describe(Type& type) { VELORIA_FIELDS(BesidePage, covers); }

bool BesidePage::IsSeen() { return World::Get().view.x > canvasBounds.right - canvasBounds.left + 1; }

void BesidePage::Enclose(DrawOrder& order) {
  order.state.leavesOutChildren |= !IsSeen();
  constexpr float faster = 6;
  // A page opacity of 0.1 becomes 0.6 here, and from about 0.17 on it is 1.
  if (covers) order.state.opacity = std::min(1.0f, order.state.opacity * faster);
}

}  // namespace veloria
