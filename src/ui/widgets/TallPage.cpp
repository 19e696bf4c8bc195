/*
 * Copies the view's height to the page, and passes half of the page's height to the drawing state
 * as its edge.
 */
#include "ui/widgets/TallPage.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/DrawOrder.h"

namespace veloria {

VELORIA_COMPONENT(TallPage)

void TallPage::Update() {
  Object& page = GetObject();
  const float height = World::Get().view.y;
  // Differences of up to half a unit don't set the size again.
  if (std::abs(page.Size().y - height) > 0.5f) page.SetSize({page.Size().x, height});
}

void TallPage::Enter(DrawOrder& order) { order.state.edge = GetObject().Size().y / 2; }

}  // namespace veloria
