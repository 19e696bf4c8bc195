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

  // "2-hour booster"; a part of an hour in minutes.
  static std::string GetBoosterDurationInString(float duration, bool isEnLan);

  // All boosters of the catalogue. One that can't be read closes the shop.
  static std::vector<TournamentBoosterInfo> ReadAll();
};

// "You have 5 h 42 min 10 s left on your booster"
std::string GetRemainingBoosterTimeInString(int seconds, bool isEnLan);

}  // namespace veloria
