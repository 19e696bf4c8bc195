#pragma once

#include <string>
#include <vector>

#include "base/Words.h"

namespace veloria {

// A tournament booster that the shop sells: for some hours it multiplies the points that the player wins.
struct TournamentBoosterInfo {
  bool enable = false;
  int price = 0;
  std::string currency;
  std::string id;
  Words name;
  float duration = 0;
  float multiplier = 0;

  // The text that tells how long a booster lasts, such as "2-hour booster". Less than an hour is given in minutes.
  static std::string GetBoosterDurationInString(float duration, bool isEnLan);

  // Reads from the app configuration which tournament boosters the shop sells. If one of them can't be read, the shop
  // sells none.
  static std::vector<TournamentBoosterInfo> ReadAll();
};

// Writes how long the player's tournament booster is still active: "You have 5 h 42 min 10 s left on your booster".
std::string GetRemainingBoosterTimeInString(int seconds, bool isEnLan);

}  // namespace veloria
