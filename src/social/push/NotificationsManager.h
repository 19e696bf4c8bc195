#pragma once

#include <string>

namespace veloria {

// Reminders that the device shows by itself later on, by the names of assets/notifications.json.
class NotificationsManager {
 public:
  // After so many seconds; -1 for as long as the file says. An unknown name does nothing.
  static void SetNotification(const std::string& notifId, int duration = -1);
  // What it would remind of is no longer so.
  static void Cancel(const std::string& notifId);
};

}  // namespace veloria
