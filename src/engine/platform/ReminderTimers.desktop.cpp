/*
 * Turns reminders into pairs of systemd user units, a timer and the service it starts, which call
 * notify-send while the game is closed. `Keep` works in the background: it writes the units of the
 * given reminders, disables and deletes this player's other timers, and then enables the written
 * ones. It recognizes earlier timers by their file names, which consist of the player's prefix and
 * the reminder's id. `Show` needs no units and starts notify-send directly.
 */
#include "engine/platform/ReminderTimers.h"

#include <sys/wait.h>

#include <cstdlib>
#include <filesystem>
#include <thread>

#include "base/Log.h"
#include "base/ProgramFolder.h"
#include "engine/platform/Files.h"
#include "engine/platform/Programs.h"

namespace veloria {

namespace {

// The most reminders that are shown to a player who doesn't come back to the game.
constexpr int mostRepeats = 100;

std::string UnitsFolder() {
  // An empty XDG_CONFIG_HOME counts as unset. Without HOME the path is relative to the working
  // folder.
  if (const char* folder = std::getenv("XDG_CONFIG_HOME"); folder && *folder) {
    return folder + std::string("/systemd/user");
  }
  const char* home = std::getenv("HOME");
  return (home ? home : ".") + std::string("/.config/systemd/user");
}

// Puts a word of a systemd command line in quotes, so that no character in it has a special meaning.
std::string Quoted(std::string_view text) {
  std::string quoted = "\"";
  for (const char c : text) {
    if (c == '"' || c == '\\') quoted += '\\';
    // systemd would expand % as a specifier, so 100% is written as 100%%.
    if (c == '%') quoted += '%';
    // A line break would end the setting in the unit file, so control characters become spaces.
    quoted += static_cast<unsigned char>(c) < ' ' ? ' ' : c;
  }
  return quoted + '"';
}

void Tell(std::vector<std::string> words, const std::vector<std::string>& timers) {
  if (timers.empty()) return;
  words.insert(words.begin(), {"systemctl", "--user", "--quiet"});
  words.insert(words.end(), timers.begin(), timers.end());
  if (!RunProgram(std::move(words))) log::Warning("The desktop's timers don't take the reminders");
}

}  // namespace

void ReminderTimers::Show(const Reminders::Reminder& reminder) {
  const auto process = StartProgram(
      {"notify-send", "--app-name=Veloria", "--", reminder.title, Reminders::WithoutMarkup(reminder.text)});
  if (!process) return log::Info("This desktop shows no reminders: notify-send is missing");
  // Waiting for the process keeps it from remaining as a zombie, and the separate thread spares
  // the game the wait.
  std::thread([id = *process] { waitpid(id, nullptr, 0); }).detach();
}

bool ReminderTimers::AreThere() {
  const char* folder = std::getenv("XDG_RUNTIME_DIR");
  std::error_code isMissing;
  // This socket exists while the user's systemd manager runs. The error code keeps `exists` from
  // throwing.
  return folder && std::filesystem::exists(std::string(folder) + "/systemd/private", isMissing);
}

ReminderTimers::ReminderTimers(std::string player, std::string dataFolder)
    : prefix_("veloria-" + player + "-"),
      dataFolder_(std::filesystem::absolute(dataFolder)),
      unitsFolder_(UnitsFolder()) {}

void ReminderTimers::Keep(std::vector<Reminders::Reminder> reminders) {
  // Moving `last_` into the task leaves it empty, so the assignment doesn't block on the earlier
  // change. The task uses the other members, which outlive it: `last_` is declared last, so it is
  // destroyed first, and its destructor waits.
  last_ = std::async(std::launch::async, [this, before = std::move(last_), reminders = std::move(reminders)] {
    if (before.valid()) before.wait();
    log::Guard("The desktop's timers", [&] {
      std::filesystem::create_directories(unitsFolder_);
      std::vector<std::string> waiting;
      for (const Reminders::Reminder& reminder : reminders) {
        const std::string name = prefix_ + std::to_string(reminder.id);
        Write(name, reminder);
        waiting.push_back(name + ".timer");
      }
      std::vector<std::string> gone;
      for (const auto& entry : std::filesystem::directory_iterator(unitsFolder_)) {
        const std::string name = entry.path().filename();
        const bool isOurs = name.starts_with(prefix_) && name.ends_with(".timer");
        if (isOurs && std::find(waiting.begin(), waiting.end(), name) == waiting.end()) gone.push_back(name);
      }
      // Disabling comes before deletion, because systemctl needs the unit file to disable a timer.
      Tell({"disable", "--now"}, gone);
      for (const std::string& name : gone) {
        const std::filesystem::path timer = unitsFolder_ + "/" + name;
        std::filesystem::remove(timer);
        std::filesystem::remove(std::filesystem::path(timer).replace_extension(".service"));
      }
      Tell({"enable", "--now"}, waiting);
    });
  });
}

void ReminderTimers::Write(const std::string& name, const Reminders::Reminder& reminder) const {
  // The shell computes the delay, for repeated reminders since the latest repetition: with time
  // 1000, a period of 86400 and the clock at 87460, 86460 % 86400 gives 60, which is below 3600,
  // so the reminder is shown. The colon before the commands keeps systemd from replacing the $
  // itself.
  std::string late = "$(date +%s) - " + std::to_string(reminder.time);
  if (reminder.repeatSeconds > 0) late = "(" + late + ") % " + std::to_string(reminder.repeatSeconds);
  // The timer's command shows the reminder only if the game isn't running, which the lock file tells, and if the game
  // and its data still exist. After a start of the machine the timers are due before the desktop can show
  // notifications, so the command is tried several times.
  WriteFile(unitsFolder_ + "/" + name + ".service",
            "[Unit]\n"
            "Description=A reminder of Veloria\n"
            "StartLimitIntervalSec=1h\n"
            "StartLimitBurst=10\n\n"
            "[Service]\n"
            "Type=oneshot\n"
            "ExecCondition=:test -d " +
                Quoted(ProgramFolder().string()) +
                "\n"
                "ExecCondition=:flock --nonblock " +
                Quoted(dataFolder_ + "/lock") +
                " true\n"
                "ExecCondition=:sh -c " +
                Quoted("test $((" + late + ")) -lt " + std::to_string(Reminders::longestDelay)) +
                "\n"
                "ExecStart=:notify-send --app-name=Veloria -- " +
                Quoted(reminder.title) + " " + Quoted(Reminders::WithoutMarkup(reminder.text)) +
                "\n"
                "Restart=on-failure\n"
                "RestartSec=30\n");
  std::string times;
  // A daily reminder thus gets dates for 100 days, counted anew whenever it is written.
  const int repeats = reminder.repeatSeconds > 0 ? mostRepeats : 1;
  for (int i = 0; i < repeats; ++i) {
    times += "OnCalendar=@" + std::to_string(reminder.time + i * reminder.repeatSeconds) + "\n";
  }
  WriteFile(unitsFolder_ + "/" + name + ".timer",
            "[Unit]\n"
            "Description=A reminder of Veloria\n\n"
            "[Timer]\n" +
                times +
                "AccuracySec=1s\n"
                "Persistent=true\n"
                "RemainAfterElapse=no\n\n"
                "[Install]\n"
                "WantedBy=timers.target\n");
}

}  // namespace veloria
