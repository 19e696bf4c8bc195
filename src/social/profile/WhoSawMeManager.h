#pragma once

#include <string>

namespace veloria {

// The days on which players see who has visited their profile. The back end counts these days; they are bought or
// given.
class WhoSawMeManager {
 public:
  // Asks how many days are left, and reminds the player a day before the end.
  static void Init();
  // The price of the days that the shop sells; 0 when it sells none.
  static int GetProfileVisitorPrice();
  static int ProfileVisitorDuration();
  static void Buy();
  // Adds days: those that the shop sells, unless others are given.
  static void SetProfileVisitorEnable(const std::string& duration = "");
};

}  // namespace veloria
