#pragma once

#include <string>
#include <vector>

#include "base/Words.h"

namespace veloria {

class BasePlayer;

// The table that is open now, whatever its game, and the players who sit there.
class TableSeats {
 public:
  // Finds the seat of this player. Returns null if they don't sit at the table.
  static BasePlayer* Find(const std::string& playerId);
  // The seats of all players at the table.
  static std::vector<BasePlayer*> All();
  // Whether the seats at the table are so close together that no speech bubble fits between them.
  static bool AreClose();
  // Shows a short message in a free place of the table, where it covers nothing.
  static void ShowNews(const Words& news);
  // Whether such a message would disturb: another one stands there now, or the player has to choose something there.
  static bool IsBusy();
  static void DisableHokmUI();
  // Whether signs and speech bubbles at the seats are hidden now, because the table isn't open yet or a result covers
  // it.
  static bool IsCovered();
  // Whether players can't send emojis and phrases at the table now.
  static bool IsSilent();
};

}  // namespace veloria
