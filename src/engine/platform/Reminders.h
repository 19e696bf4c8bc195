#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace veloria {

// Notifications that this device shows at a set time. They are kept in the data folder. The game shows them while it
// runs, and otherwise the desktop's timers do, if there are any. A reminder that is late by more than an hour isn't
// shown, so that the player doesn't get all reminders of a night in the morning.
class Reminders {
 public:
  struct Reminder {
    int id = 0;
    std::string title;
    std::string text;
    std::int64_t time = 0;           // when the reminder is due, in seconds since 1970
    std::int64_t repeatSeconds = 0;  // the seconds between two repetitions; 0 for a reminder that comes once
  };
  enum class Status { Undetermined, Scheduled, Delivered };
  static constexpr std::int64_t longestDelay = 3600;  // how late a reminder may still be shown, in seconds

  // Reads the reminders that are stored in a folder.
  static void Open(const std::string& folder, std::int64_t now);
  // From now on also passes the reminders to the desktop's timers. Tests and scripts don't call this, because these
  // timers are stored in the user's own folder.
  static void UseTimers(const std::string& player, const std::string& folder);
  // Adds a reminder. It replaces the one with the same id.
  static void Schedule(Reminder reminder);
  // Removes a reminder, whether or not it was already shown.
  static void Cancel(int id);
  static void CancelAll();
  static Status StatusOf(int id);
  // Shows the reminders that are due. Must be called once a frame. `now` is the time of day, in seconds since 1970.
  static void ShowDue(std::int64_t now);

  // Removes markup such as <b> from a text. Desktops would interpret it in notifications, and a player's name might
  // contain some.
  static std::string WithoutMarkup(const std::string& text);

  // Shows a reminder. By default the desktop does so; tests and scripts replace this function.
  static std::function<void(const Reminder&)> shower;
};

}  // namespace veloria
