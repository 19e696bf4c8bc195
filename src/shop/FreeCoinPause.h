#pragma once

#include <string_view>

#include "base/DateTime.h"

namespace veloria {

// The shop's memory of the coins for adverts: after a number of adverts the offer pauses, and the player is reminded
// when it is over. The row that makes the offer shows how much of the pause is left.
class FreeCoinPause {
 public:
  // How many adverts the player has watched for coins since the last pause.
  static int FreeCoinCounter();
  static DateTime FreeCoinStartTimer();
  static DateTime FreeCoinEndTimer();

  // Counts one more advert.
  static void SetFreeCoinCount();
  // Begins the pause.
  static void SetFreeCoinTime();
  // Schedules the reminder for the end of a pause that still lasts.
  static void CheckFreeCoinTime();
};

}  // namespace veloria
