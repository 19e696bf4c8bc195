/*
 * Holds just the component macro; ScrollBarHelper takes its whole behaviour from ScrollRect.
 */
#include "ui/lists/scrolling/ScrollBarHelper.h"

namespace veloria {

VELORIA_COMPONENT(ScrollBarHelper)

}  // namespace veloria
