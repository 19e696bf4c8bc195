#pragma once

#include <vector>

#include "engine/ui/Event.h"
#include "models/backend/Replies.h"
#include "models/room/Players.h"

namespace veloria {

// Knows which players have their birthday today; the game asks the server for them once at each start. If the app
// configuration has no price for birthday messages, the game shows no birthdays.
class BirthDayManager {
 public:
  // How many tickets a birthday message costs; -1 if the game shows no birthdays.
  static inline int birthDayMessageCost = -1;
  static inline std::vector<models::ClientExposedData> players;
  // Called when the list of players who have their birthday today has arrived.
  static inline Event<> changed;

  static void Init();

 private:
  static void GetSendBirthDayMessageCostData();
};

// Converts a player's data from the server to the type with which the game shows a player's picture and name.
models::RoomOnlinePlayer ToPlayer(const models::ClientExposedData& player);

}  // namespace veloria
