#pragma once

#include "models/room/Players.h"

namespace veloria {

// Makes computer players for a new room. They look like people: each has a name, an avatar and a border around it. The
// server gives them the seats that no person takes.
models::List<models::RoomOnlinePlayer> GenerateBots(int count);

enum class GameHistoryAiLevel { WeakPlayer, NormalPlayer, GoodPlayer };

// Makes up the results of twenty earlier games in each game mode, for a computer player of this strength.
models::GameHistory GenerateGameHistory(GameHistoryAiLevel level, const std::vector<std::string>& gameModes);

}  // namespace veloria
