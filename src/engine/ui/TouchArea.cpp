#include "engine/ui/TouchArea.h"

namespace veloria {

VELORIA_COMPONENT(TouchArea)

}  // namespace veloria
