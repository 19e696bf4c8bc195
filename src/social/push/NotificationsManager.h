#pragma once

#include <string>

namespace veloria {

// Reminders that the device shows by itself later on, by their names in assets/notifications.json.
class NotificationsManager {
 public:
  // Sets a reminder for so many seconds from now; -1 takes the time that the file names. An unknown name does nothing.
  static void SetNotification(const std::string& notifId, int duration = -1);
  // Cancels a reminder that was set before.
  static void Cancel(const std::string& notifId);
};

}  // namespace veloria
