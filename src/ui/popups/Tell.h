#pragma once

#include "ui/UIManager.h"

namespace veloria {

// Short news for the player.
inline void Tell(const std::string& en, const std::string& fa) { UIManager::instance->OpenErrorPanel(en, fa); }

}  // namespace veloria
