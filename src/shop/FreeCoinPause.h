#pragma once

#include <string_view>

#include "base/DateTime.h"

namespace veloria {

// The shop's memory of the coins for films: after some films it knows when there are coins again, and tells the player
// then. What is left of the pause stands on the row that offers them.
class FreeCoinPause {
 public:
  // Films since the last pause.
  static int FreeCoinCounter();
  static DateTime FreeCoinStartTimer();
  static DateTime FreeCoinEndTimer();

  // One more film was watched.
  static void SetFreeCoinCount();
  // Begins the pause.
  static void SetFreeCoinTime();
  // Schedules the reminder for the end of a pause that still lasts.
  static void CheckFreeCoinTime();
};

}  // namespace veloria
