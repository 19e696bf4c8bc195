#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/DateTime.h"
#include "engine/Component.h"

namespace veloria {

class Text;

// A countdown in whole seconds, with a name.
struct VelorTimer {
  std::string timerName;
  int timerDuration = 0;
  // A function that is called when the game pauses or quits. It gets the seconds that the countdown has left, and can
  // save them.
  std::function<void(int)> onGoing;
  std::function<void()> onComplete;
  // Whether the countdown's labels show the remaining time as a clock ("05m:03") or as plain seconds.
  bool timerFormat = true;
  std::vector<Ref<Text>> uiTimers;
  int timeRemain = timerDuration;
  // when the countdown ends, in real time since the program's start; set when the countdown is added
  double endsAt = 0;
};

// Runs all countdowns, once a second. Countdowns also run while the game is paused and while the computer sleeps.
class TimeManager : public Component {
 public:
  static inline Ref<TimeManager> instance;

  void AddTimer(VelorTimer timer);
  // Removes the first countdown of that name. If `onGoing` or `onDone` is true, the countdown's function `onGoing` or
  // `onComplete` is called a last time.
  void RemoveTimer(const std::string& timerName, bool onGoing = false, bool onDone = false);
  bool HasTimer(const std::string& timerName) const;
  // The seconds that a countdown has left; 0 if there is no countdown of that name.
  int TimeLeft(const std::string& timerName) const;

  // The time at which the player last used the game, or the present time if that is unknown.
  static DateTime LastGameTime();
  static void SetLastGameTime(DateTime time);
  static double GetPassedTime(DateTime time) { return DateTime::Now().SecondsSince(time); }

  void OnPause(bool isPaused) override {
    if (isPaused) CallOngoings();
  }
  void OnQuit() override { CallOngoings(); }

 private:
  Routine Tick();
  void TickOnce();
  void CallOngoings();

  std::vector<std::shared_ptr<VelorTimer>> timers_;
  RoutineHandle ticking_;
};

}  // namespace veloria
