/*
 * Applies the inherited mask only while BesidePage::IsSeen() holds; otherwise nothing is cut off.
 */
#include "ui/widgets/EndsAtPage.h"

#include "engine/Describe.h"
#include "ui/widgets/BesidePage.h"

namespace veloria {

VELORIA_COMPONENT(EndsAtPage)

void EndsAtPage::Enclose(DrawOrder& order) {
  if (BesidePage::IsSeen()) Mask::Enclose(order);
}

}  // namespace veloria
