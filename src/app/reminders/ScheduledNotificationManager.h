#pragma once

#include <string_view>

namespace veloria {

// Invitations to come back and play. The device shows them at a fixed time of day. The configuration lists them with
// their texts, so they can be changed without a new version of the game.
class ScheduledNotificationManager {
 public:
  // Schedules all reminders in the configuration that aren't scheduled yet, and cancels those that it no longer
  // contains.
  static void Init();
  // The number by which the device knows a reminder. It is the same at every start.
  static int GetNotificationId(std::string_view id);
};

}  // namespace veloria
