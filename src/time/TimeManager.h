#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/DateTime.h"
#include "engine/Component.h"

namespace veloria {

class Text;

// One named countdown in whole seconds.
struct VelorTimer {
  std::string timerName;
  int timerDuration = 0;
  std::function<void(int)> onGoing;  // told what is left when the game pauses or quits, so that it can be saved
  std::function<void()> onComplete;
  bool timerFormat = true;  // clock text, or plain seconds
  std::vector<Ref<Text>> uiTimers;
  int timeRemain = timerDuration;
  double endsAt = 0;  // by the real time since the start; set when it is added
};

// Ticks all countdowns once a second. They go on while the game is paused, and while the computer sleeps.
class TimeManager : public Component {
 public:
  static inline Ref<TimeManager> instance;

  void AddTimer(VelorTimer timer);
  // Takes the first countdown of that name away; if wanted with its calls.
  void RemoveTimer(const std::string& timerName, bool onGoing = false, bool onDone = false);
  bool HasTimer(const std::string& timerName) const;
  // In seconds; 0 when there is no such countdown.
  int TimeLeft(const std::string& timerName) const;

  // When the game was last running; now, when that is not known.
  static DateTime LastGameTime();
  static void SetLastGameTime(DateTime time);
  static double GetPassedTime(DateTime time) { return DateTime::Now().SecondsSince(time); }

  void Awake() override { instance = this; }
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
