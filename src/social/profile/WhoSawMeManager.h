#pragma once

#include <string>

namespace veloria {

// The days on which a player sees who has visited his profile. The back end counts them; they are bought or given.
class WhoSawMeManager {
 public:
  // Asks what is left, and reminds of the end a day before it.
  static void Init();
  // What the shop asks for the days that it sells; 0 when it sells none.
  static int GetProfileVisitorPrice();
  static int ProfileVisitorDuration();
  static void Buy();
  // Adds days: those that the shop sells, unless others are given.
  static void SetProfileVisitorEnable(const std::string& duration = "");
};

}  // namespace veloria
