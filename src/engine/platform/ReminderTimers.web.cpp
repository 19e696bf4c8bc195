#include "engine/platform/ReminderTimers.h"

#include <emscripten/emscripten.h>

#include <algorithm>
#include <ctime>

// clang-format off
EM_JS(bool, veloriaCanRemind, (), {
  return typeof Notification !== 'undefined';
});

// Phones take a notification only from the page's service worker.
EM_JS(void, veloriaRemind, (int id, const char* title, const char* text), {
  if (!document.hidden || Notification.permission !== 'granted') return;
  const name = UTF8ToString(title);
  const look = { body: UTF8ToString(text), tag: 'veloria-' + id, icon: 'icon.png' };
  Promise.resolve(navigator.serviceWorker?.getRegistration())
    .then((worker) => worker ? worker.showNotification(name, look) : new Notification(name, look))
    .catch((problem) => console.warn('No reminder is shown:', problem));
});

// The browser asks players whether they want reminders, but only after they have done something that brings one.
EM_JS(void, veloriaAwaitReminder, (double seconds), {
  const longest = 2147483;
  clearTimeout(Module['reminder']);
  Module['reminder'] = setTimeout(() => _RemindInVeloria(), Math.min(Math.max(seconds, 1), longest) * 1000);
  if (Notification.permission === 'default' && navigator.userActivation?.isActive) Notification.requestPermission();
});
// clang-format on

// A hidden page has no frames, so its timer shows what is due.
extern "C" EMSCRIPTEN_KEEPALIVE void RemindInVeloria() { veloria::Reminders::ShowDue(std::time(nullptr)); }

namespace veloria {

void ReminderTimers::Show(const Reminders::Reminder& reminder) {
  if (veloriaCanRemind()) veloriaRemind(reminder.id, reminder.title.c_str(), reminder.text.c_str());
}

bool ReminderTimers::AreThere() { return veloriaCanRemind(); }

ReminderTimers::ReminderTimers(std::string, std::string) {}

void ReminderTimers::Keep(std::vector<Reminders::Reminder> reminders) {
  const auto next = std::ranges::min_element(reminders, {}, &Reminders::Reminder::time);
  if (next != reminders.end()) veloriaAwaitReminder(static_cast<double>(next->time - std::time(nullptr)));
}

}  // namespace veloria
