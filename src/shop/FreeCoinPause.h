#pragma once

#include <string_view>

#include "base/DateTime.h"

namespace veloria {

// Players can watch adverts in the shop to get coins. After a number of adverts this offer pauses for a while; the shop
// shows the remaining time, and a notification tells the player when the pause is over.
class FreeCoinPause {
 public:
  // How many adverts the player has watched for coins since the last pause of this offer.
  static int FreeCoinCounter();
  static DateTime FreeCoinStartTimer();
  static DateTime FreeCoinEndTimer();

  // Counts one more advert that the player has watched for coins.
  static void SetFreeCoinCount();
  // Begins the pause in which the player can't get coins for adverts.
  static void SetFreeCoinTime();
  // If the offer of coins for adverts is paused, schedules the notification that tells the player about the end of the
  // pause.
  static void CheckFreeCoinTime();
};

}  // namespace veloria
