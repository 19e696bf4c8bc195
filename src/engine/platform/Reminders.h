#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace veloria {

// Notifications that this device shows at a set time. Those that wait are kept in the data folder, and shown by the
// program while it runs. In between the desktop's timers show them, where there are some. Those of a night in which the
// computer slept don't come together in the morning: whatever is late by more than an hour is left out.
class Reminders {
 public:
  struct Reminder {
    int id = 0;
    std::string title;
    std::string text;
    std::int64_t time = 0;           // in seconds since 1970
    std::int64_t repeatSeconds = 0;  // 0: once
  };
  enum class Status { Undetermined, Scheduled, Delivered };
  static constexpr std::int64_t longestDelay = 3600;  // seconds

  // Reads what this folder keeps.
  static void Open(const std::string& folder, std::int64_t now);
  // Hands them to the desktop's own timers, too. Tests and scripts don't, since these lie in the user's folder.
  static void UseDesktopTimers(const std::string& player, const std::string& folder);
  // Takes the place of one with the same id.
  static void Schedule(Reminder reminder);
  // Forgets it, whether it waits or was shown.
  static void Cancel(int id);
  static void CancelAll();
  static Status StatusOf(int id);
  // Called once a frame with the wall clock's time.
  static void ShowDue(std::int64_t now);

  // A desktop reads the text as markup, in which a player's name must not count.
  static std::string WithoutMarkup(const std::string& text);

  // Shows one; by default the desktop does. Tests and scripts take its place.
  static std::function<void(const Reminder&)> shower;
};

}  // namespace veloria
