#pragma once

#include <optional>

#include "maps/OnlineGameModeInfo.h"

namespace veloria {

// The first online map of a game, as long as there is no lobby to choose one.
std::optional<OnlineGameModeInfo> FirstMap(models::MapType game);
std::optional<OnlineGameModeInfo> FindMap(const std::string& id);

}  // namespace veloria
