#pragma once

#include <string>
#include <vector>

#include "base/Words.h"

namespace veloria {

class BasePlayer;

// The open table, whatever its game, and the people who sit there.
class TableSeats {
 public:
  // The seat of this player; null when they have none there.
  static BasePlayer* Find(const std::string& playerId);
  // The seats of all players at the table.
  static std::vector<BasePlayer*> All();
  // Whether the players sit so close together that there is no room between them.
  static bool AreClose();
  // Shows a few words on the table itself, where they cover nothing.
  static void ShowNews(const Words& news);
  static void DisableHokmUI();
  // Whether marks and words over the seats are hidden, since the table has yet to open or the result of a round lies
  // over it.
  static bool IsCovered();
  // Whether players can't talk at the table now.
  static bool IsSilent();
};

}  // namespace veloria
