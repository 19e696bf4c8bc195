#pragma once

#include <string_view>

#include "base/DateTime.h"

namespace veloria {

// Limits how many coins a player can get for watching adverts: after a number of adverts the shop's offer pauses, and
// the player is reminded when the pause is over. The offer's row in the shop shows how much of the pause is left.
class FreeCoinPause {
 public:
  // How many adverts the player has watched for coins since the last pause.
  static int FreeCoinCounter();
  static DateTime FreeCoinStartTimer();
  static DateTime FreeCoinEndTimer();

  // Counts one more advert that the player has watched for coins.
  static void SetFreeCoinCount();
  // Begins the pause in which the player can't get coins for adverts.
  static void SetFreeCoinTime();
  // Schedules the reminder for the end of the pause, if a pause is running.
  static void CheckFreeCoinTime();
};

}  // namespace veloria
