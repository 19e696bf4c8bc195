/*
 * Holds just the component macro; ScrollRectManager behaves exactly like ScrollRect.
 */
#include "ui/lists/scrolling/ScrollRectManager.h"

namespace veloria {

VELORIA_COMPONENT(ScrollRectManager)

}  // namespace veloria
