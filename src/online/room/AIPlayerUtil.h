#pragma once

#include "models/room/Players.h"

namespace veloria {

// Computer players for a new room, who look like people: a name, a face of their own, a ring. The server seats them
// when nobody comes.
models::List<models::RoomOnlinePlayer> GenerateBots(int count);

enum class GameHistoryAiLevel { WeakPlayer, NormalPlayer, GoodPlayer };

// Twenty results for each game mode, as good as the player.
models::GameHistory GenerateGameHistory(GameHistoryAiLevel level, const std::vector<std::string>& gameModes);

}  // namespace veloria
