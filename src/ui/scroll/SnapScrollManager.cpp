/*
 * Declares the component that stores the lists' chosen items.
 */
#include "ui/scroll/SnapScrollManager.h"

namespace veloria {

VELORIA_COMPONENT(SnapScrollManager)

}  // namespace veloria
