#pragma once

#include <vector>

#include "engine/ui/Event.h"
#include "models/backend/Replies.h"
#include "models/room/Players.h"

namespace veloria {

// Knows which players have their birthday today. The services are asked once at each start. If the configuration has no
// price for birthday messages, birthdays are switched off.
class BirthDayManager {
 public:
  static inline int birthDayMessageCost = -1;  // the price of a birthday message, in tickets; -1 switches birthdays off
  static inline std::vector<models::ClientExposedData> players;
  // Called when the list of players who have their birthday today has arrived.
  static inline Event<> changed;

  static void Init();

 private:
  static void GetSendBirthDayMessageCostData();
};

// Converts a player's record to the form that is needed for showing the player's picture and name.
models::RoomOnlinePlayer SeatOf(const models::ClientExposedData& player);

}  // namespace veloria
