#pragma once

#include "models/room/Players.h"

namespace veloria {

// Makes computer players for a new room, who look like people: each has a name, a face and a ring. The server seats
// them when nobody comes.
models::List<models::RoomOnlinePlayer> GenerateBots(int count);

enum class GameHistoryAiLevel { WeakPlayer, NormalPlayer, GoodPlayer };

// Makes up the results of twenty earlier games in each game mode, for a computer player of this strength.
models::GameHistory GenerateGameHistory(GameHistoryAiLevel level, const std::vector<std::string>& gameModes);

}  // namespace veloria
