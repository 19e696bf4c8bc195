#pragma once

#include <string>

namespace veloria {

// Schedules reminders for the player, such as "come back and play". The device shows them at their time even if the
// game is closed. Their texts are in assets/notifications.json.
class NotificationsManager {
 public:
  // Schedules the reminder `notifId`, which appears after `duration` seconds. If `duration` is -1, the time in
  // assets/notifications.json is used.
  static void SetNotification(const std::string& notifId, int duration = -1);
  // Cancels a reminder that was scheduled before.
  static void Cancel(const std::string& notifId);
};

}  // namespace veloria
