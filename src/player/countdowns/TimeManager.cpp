/*
 * Keeps a list of named countdowns and updates them from a single routine that wakes once a
 * second. Each countdown stores the moment at which it ends, and a tick works out the remaining
 * seconds from that, refreshes the labels, calls the completion function and drops what has run
 * out. When the game pauses or quits, the present time is saved and the countdowns can save their
 * remaining seconds.
 */
#include "player/countdowns/TimeManager.h"

#include "base/Log.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/text/RemainingTime.h"
#include "player/PlayerData.h"

namespace veloria {

VELORIA_COMPONENT(TimeManager)

namespace {

constexpr const char* lastGameTimeKey = "last_game_time";

// After a long sleep the remaining time can be far below 0, so labels show 0 instead. Labels that
// are gone are skipped.
void Show(const VelorTimer& timer) {
  const int left = std::max(timer.timeRemain, 0);
  for (const Ref<Text>& label : timer.uiTimers) {
    if (label) label->text = timer.timerFormat ? GetTimeInString(left) : std::to_string(left);
  }
}

}  // namespace

// Whatever the caller put into `timeRemain` and `endsAt` is overwritten. Names aren't checked for
// duplicates: two countdowns of one name both run, but the functions that search by name find the
// first.
void TimeManager::AddTimer(VelorTimer timer) {
  timer.timeRemain = timer.timerDuration;
  timer.endsAt = Time::SinceStart() + timer.timerDuration;
  timers_.push_back(std::make_shared<VelorTimer>(std::move(timer)));
  const VelorTimer& added = *timers_.back();
  Show(added);
  log::Debug("AddTimer: (" + added.timerName + ") Added, duration: " + std::to_string(added.timerDuration) +
             " count : " + std::to_string(timers_.size()));
  // The routine doesn't end when the list becomes empty, so a second one must not be started
  // beside it.
  if (!ticking_.IsRunning()) ticking_ = StartRoutine(Tick());
}

void TimeManager::RemoveTimer(const std::string& timerName, bool onGoing, bool onDone) {
  const auto found =
      std::find_if(timers_.begin(), timers_.end(), [&](const auto& timer) { return timer->timerName == timerName; });
  if (found == timers_.end()) {
    log::Debug("RemoveTimer: There is no timer with this name = " + timerName + " .");
    return;
  }
  // This pointer keeps the countdown alive after it leaves the list. It leaves before its
  // functions are called, so these can add a new countdown of the same name.
  const auto timer = *found;
  timers_.erase(found);
  if (onGoing && timer->onGoing) timer->onGoing(timer->timeRemain);
  if (onDone && timer->onComplete) timer->onComplete();
  log::Debug("RemoveTimer: (" + timerName + ") removed");
}

bool TimeManager::HasTimer(const std::string& timerName) const {
  return std::any_of(timers_.begin(), timers_.end(), [&](const auto& timer) { return timer->timerName == timerName; });
}

int TimeManager::TimeLeft(const std::string& timerName) const {
  const auto found = std::ranges::find(timers_, timerName, [](const auto& timer) { return timer->timerName; });
  return found == timers_.end() ? 0 : std::max((*found)->timeRemain, 0);
}

Routine TimeManager::Tick() {
  const double start = Time::SinceStart();
  while (true) {
    // Waits only for the rest of the current second, so that delays don't add up: if a tick ends
    // 3.3 seconds after the start, the next one comes 0.7 seconds later.
    co_await Seconds(static_cast<float>(1 - std::fmod(Time::SinceStart() - start, 1)));
    TickOnce();
  }
}

void TimeManager::TickOnce() {
  // Goes through a copy of the list of countdowns, because the functions that a countdown calls may add and remove
  // others.
  for (const auto& timer : std::vector(timers_)) {
    // Skips a countdown that was removed while an earlier countdown in the list called its functions.
    if (std::ranges::find(timers_, timer) == timers_.end()) continue;
    // Measuring from the end time makes up for late or missed ticks. With 0.4 seconds left this
    // rounds to 0 and the countdown completes now; with 0.6 it rounds to 1 and completes at the
    // next tick.
    timer->timeRemain = static_cast<int>(std::lround(timer->endsAt - Time::SinceStart()));
    Show(*timer);
    if (timer->timeRemain <= 0 && timer->onComplete) log::Guard("Timer " + timer->timerName, timer->onComplete);
  }
  std::erase_if(timers_, [](const auto& timer) { return timer->timeRemain < 1; });
}

// The functions get the seconds as of the last tick, since nothing is recalculated here.
void TimeManager::CallOngoings() {
  SetLastGameTime(DateTime::Now());
  for (const auto& timer : std::vector(timers_)) {
    if (timer->onGoing) log::Guard("Timer " + timer->timerName, [&] { timer->onGoing(timer->timeRemain); });
  }
}

// If no time is stored or it can't be read, the present time makes the player's absence come out
// as about zero.
DateTime TimeManager::LastGameTime() {
  return DateTime::Parse(Preferences::GetString(lastGameTimeKey), storedDatePattern).value_or(DateTime::Now());
}

void TimeManager::SetLastGameTime(DateTime time) { PlayerData::Save(lastGameTimeKey, time.Format(storedDatePattern)); }

}  // namespace veloria
