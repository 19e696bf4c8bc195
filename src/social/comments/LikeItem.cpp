/*
 * Shows one of two objects, depending on whether the player likes something, and writes the
 * formatted total into a text.
 */
#include "social/comments/LikeItem.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/text/StringExtensionsUtil.h"

namespace veloria {

VELORIA_COMPONENT(LikeItem)

void LikeItem::Describe(Type& type) { VELORIA_FIELDS(LikeItem, on, off, count); }

void LikeItem::Init(bool isOn, std::int64_t totalCount) {
  on->SetActive(isOn);
  off->SetActive(!isOn);
  count->text = StringExtensionsUtil::FormatNumber(totalCount);
}

}  // namespace veloria
