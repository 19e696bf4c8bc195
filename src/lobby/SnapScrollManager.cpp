#include "lobby/SnapScrollManager.h"

namespace veloria {

VELORIA_COMPONENT(SnapScrollManager)

}  // namespace veloria
