#pragma once

#include <vector>

#include "engine/ui/Event.h"
#include "models/backend/Replies.h"
#include "models/room/Players.h"

namespace veloria {

// Knows whose birthday it is today. The services are asked once at each start; without a price for messages the
// birthdays are off.
class BirthDayManager {
 public:
  static inline int birthDayMessageCost = -1;  // the price of a message, in tickets
  static inline std::vector<models::ClientExposedData> players;
  // Told when the game knows whose birthday it is today.
  static inline Event<> changed;

  static void Init();

 private:
  static void GetSendBirthDayMessageCostData();
};

// Converts a player's record to the form in which seats show players.
models::RoomOnlinePlayer SeatOf(const models::ClientExposedData& player);

}  // namespace veloria
