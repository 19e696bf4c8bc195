#pragma once

#include <future>
#include <string>
#include <vector>

#include "engine/platform/Reminders.h"

namespace veloria {

// Reminds the player through the timers of their desktop while the game is closed, also after the machine was
// restarted. While the game runs, these timers stay silent, because the game shows its reminders itself. No browser
// reminds anybody of a page that is closed: there the timers work as long as the page is open, but hidden.
class ReminderTimers {
 public:
  // Shows a reminder now.
  static void Show(const Reminders::Reminder& reminder);
  // Whether this desktop has timers that can show reminders.
  static bool AreThere();

  // `player` is a name that distinguishes the timers of this data folder from the user's other timers.
  ReminderTimers(std::string player, std::string dataFolder);
  // Sets the desktop's timers for these reminders. All earlier timers of this player are removed. This is done in the
  // background.
  void Keep(std::vector<Reminders::Reminder> reminders);

 private:
  void Write(const std::string& name, const Reminders::Reminder& reminder) const;

  const std::string prefix_;
  const std::string dataFolder_;
  const std::string unitsFolder_;
  // The change of the desktop's timers that was started last. Changes are made one after the other in the background,
  // and the program waits for them before it ends.
  std::future<void> last_;
};

}  // namespace veloria
