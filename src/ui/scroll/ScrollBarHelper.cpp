/*
 * Declares the component `ScrollBarHelper`, which adds nothing to `ScrollRect`.
 */
#include "ui/scroll/ScrollBarHelper.h"

namespace veloria {

VELORIA_COMPONENT(ScrollBarHelper)

}  // namespace veloria
