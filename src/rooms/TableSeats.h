#pragma once

#include <string>
#include <vector>

#include "base/Words.h"

namespace veloria {

class BasePlayer;

// The table that is open, whatever its game, and the people there.
class TableSeats {
 public:
  // Null for anyone without a seat there.
  static BasePlayer* Find(const std::string& playerId);
  // Those who sit there.
  static std::vector<BasePlayer*> All();
  // Three sit side by side, with no room between them.
  static bool AreClose();
  // A few words on the table itself, which cover nothing there.
  static void ShowNews(const Words& news);
  static void DisableHokmUI();
  // It has yet to open, or the result of a round lies over it.
  static bool IsCovered();
  // Nobody talks there now.
  static bool IsSilent();
};

}  // namespace veloria
