#pragma once

#include <future>
#include <string>
#include <vector>

#include "engine/platform/Reminders.h"

namespace veloria {

// The timers of the user's desktop, which remind him while the game is closed, also after a restart of the machine.
// While the game runs they keep silent, since it shows its reminders itself.
class DesktopTimers {
 public:
  // Whether this desktop has them.
  static bool AreThere();

  // `player` names what belongs to this data folder among all the user's timers.
  DesktopTimers(std::string player, std::string dataFolder);
  // From now on these wait, and none that was handed over before. The desktop hears of it in the background.
  void Keep(std::vector<Reminders::Reminder> reminders);

 private:
  void Write(const std::string& name, const Reminders::Reminder& reminder) const;

  const std::string prefix_;
  const std::string dataFolder_;
  const std::string unitsFolder_;
  std::future<void> last_;  // one after the other; the end of the program waits for it
};

}  // namespace veloria
