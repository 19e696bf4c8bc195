#pragma once

#include <future>
#include <string>
#include <vector>

#include "engine/platform/Reminders.h"

namespace veloria {

// Reminds the player through the timers of their desktop while the game is closed, also after the machine was
// restarted. While the game runs, these timers stay silent, because the game shows its reminders itself.
class DesktopTimers {
 public:
  // Whether this desktop has timers that can show reminders.
  static bool AreThere();

  // `player` distinguishes the timers of this data folder from the user's other timers.
  DesktopTimers(std::string player, std::string dataFolder);
  // Replaces all timers of this player that were set before. The desktop is told in the background.
  void Keep(std::vector<Reminders::Reminder> reminders);

 private:
  void Write(const std::string& name, const Reminders::Reminder& reminder) const;

  const std::string prefix_;
  const std::string dataFolder_;
  const std::string unitsFolder_;
  // the last change of the timers; changes run one after the other, and the end of the program waits for them
  std::future<void> last_;
};

}  // namespace veloria
