/*
 * Fills one entry of the unlock window with a name and three pictures; the marker in target is
 * left to the code that creates the entry.
 */
#include "rooms/lobby/UnlockItem.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"

namespace veloria {

VELORIA_COMPONENT(UnlockItem)

void UnlockItem::Describe(Type& type) { VELORIA_FIELDS(UnlockItem, title, iconImage, frame, gameSign, target); }

void UnlockItem::Init(const Words& name, const Picture& icon, const Picture& look, const Picture& game) {
  title->Set(name);
  iconImage->picture = icon;
  frame->picture = look;
  gameSign->picture = game;
}

}  // namespace veloria
