#pragma once

#include <string_view>

namespace veloria {

// Invitations to come back and play, which the device shows by itself at their time of day. The configuration lists
// them with their texts, so that they change without a new build.
class ScheduledNotificationManager {
 public:
  // Forgets those that the configuration no longer wants, and schedules the others unless they wait already.
  static void Init();
  // The number by which the device knows a reminder; the same at every start.
  static int GetNotificationId(std::string_view id);
};

}  // namespace veloria
