#include "ui/table/GameEndPanels.h"

namespace veloria {

void GameEndPanels::Describe(Type&) {}

}  // namespace veloria
