/*
 * Registers the component whose map keeps each snapping list's chosen index.
 */
#include "ui/lists/scrolling/SnapScrollManager.h"

namespace veloria {

VELORIA_COMPONENT(SnapScrollManager)

}  // namespace veloria
