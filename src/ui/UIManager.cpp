#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(UIManager)

void UIManager::Describe(Type&) {}

}  // namespace veloria
