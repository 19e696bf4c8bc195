/*
 * Fills one entry of the unlock list with its title in both languages, its icon and its frame,
 * through the references that Describe lists by name.
 */
#include "lobby/UnlockItem.h"

#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"

namespace veloria {

VELORIA_COMPONENT(UnlockItem)

void UnlockItem::Describe(Type& type) {
  type.Field("title", &UnlockItem::title);
  type.Field("iconImage", &UnlockItem::iconImage);
  type.Field("frame", &UnlockItem::frame);
}

void UnlockItem::Init(const std::string& titleEn, const std::string& titleFa, const Picture& icon,
                      const Picture& look) {
  // The parameters have English first, but Set is given the Persian text first.
  title->Set(titleFa, titleEn);
  iconImage->picture = icon;
  frame->picture = look;
}

}  // namespace veloria
