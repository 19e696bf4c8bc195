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
};

// Ticks all countdowns once a second and makes up for the time that the game was paused.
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
  void OnPause(bool isPaused) override;
  void OnQuit() override { CallOngoings(); }

 private:
  Routine Tick();
  void TickOnce();
  void CallOngoings();

  std::vector<std::shared_ptr<VelorTimer>> timers_;
  RoutineHandle ticking_;
  int pausedSeconds_ = 0;
  double pausedAt_ = 0;
};

}  // namespace veloria
