#pragma once

#include <string>

namespace veloria {

// Schedules reminders that the device shows later, even if the app is closed. Their names are in
// assets/notifications.json.
class NotificationsManager {
 public:
  // Schedules a reminder for this many seconds from now; -1 uses the time in the file. An unknown name does nothing.
  static void SetNotification(const std::string& notifId, int duration = -1);
  // Cancels a reminder that was scheduled before.
  static void Cancel(const std::string& notifId);
};

}  // namespace veloria
