#pragma once

#include <string>
#include <vector>

#include "base/Words.h"

namespace veloria {

// A booster that is sold: for some hours it multiplies the player's points.
struct TournamentBoosterInfo {
  bool enable = false;
  int price = 0;
  std::string currency;
  std::string id;
  Words name;
  float duration = 0;
  float multiplier = 0;

  // Writes how long a booster lasts, such as "2-hour booster". A part of an hour is written in minutes.
  static std::string GetBoosterDurationInString(float duration, bool isEnLan);

  // Reads all boosters from the configuration. If one of them can't be read, the result is empty, and none are sold.
  static std::vector<TournamentBoosterInfo> ReadAll();
};

// Writes how long the player's booster still lasts: "You have 5 h 42 min 10 s left on your booster".
std::string GetRemainingBoosterTimeInString(int seconds, bool isEnLan);

}  // namespace veloria
