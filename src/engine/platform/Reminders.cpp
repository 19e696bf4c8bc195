/*
 * Keeps the waiting reminders in memory, and `Save` copies them to reminders.json and to the
 * timers, if `UseTimers` has set these up. `Open` must come first, since it replaces the whole
 * state, timers included, and nothing is written before it. `ShowDue` takes out what is due, moves
 * repeated reminders on, saves, and then calls `shower`. Which ids were shown is kept only in
 * memory, so a restart forgets it.
 */
#include "engine/platform/Reminders.h"

#include <set>

#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/ReminderTimers.h"

namespace veloria {

namespace {

struct Plans {
  std::string path;
  std::vector<Reminders::Reminder> waiting;
  std::set<int> shown;  // the ids of reminders that were shown since the program's start
  std::unique_ptr<ReminderTimers> timers;
};

Plans& ThePlans() {
  static Plans state;
  return state;
}

void Save() {
  const Plans& state = ThePlans();
  if (state.path.empty()) return;
  Json::List list;
  for (const Reminders::Reminder& reminder : state.waiting) {
    list.push_back(Json::Record{{"id", reminder.id},
                                {"title", reminder.title},
                                {"text", reminder.text},
                                {"time", reminder.time},
                                {"repeat", reminder.repeatSeconds}});
  }
  log::Guard("Reminders", [&] { WriteFile(state.path, Json(std::move(list)).WriteIndented()); });
  if (state.timers) state.timers->Keep(state.waiting);
}

// Moves a repeated reminder to its next time after `now`. Gives false if the reminder isn't repeated.
bool MoveOn(Reminders::Reminder& reminder, std::int64_t now) {
  if (reminder.repeatSeconds <= 0) return false;
  // The division counts the full periods that have passed, and the 1 leads beyond `now`: time
  // 1000, period 100 and `now` 1250 give 1000 + (2 + 1) * 100 = 1300. Callers make sure that the
  // reminder is already due.
  reminder.time += ((now - reminder.time) / reminder.repeatSeconds + 1) * reminder.repeatSeconds;
  return true;
}

}  // namespace

std::function<void(const Reminders::Reminder&)> Reminders::shower = ReminderTimers::Show;

void Reminders::Open(const std::string& folder, std::int64_t now) {
  Plans& state = ThePlans();
  state = Plans();
  state.path = folder + "/reminders.json";
  const auto text = ReadFile(state.path);
  if (!text) return;
  log::Guard("Reminders", [&] {
    for (const Json& entry : Json::Parse(*text).Entries()) {
      Reminder reminder{entry["id"].As<int>(), entry["title"].As<std::string>(), entry["text"].As<std::string>(),
                        entry["time"].As<std::int64_t>(), entry["repeat"].As<std::int64_t>()};
      // A reminder that was missed while the program was closed is dropped if it comes once, and
      // moved on if it repeats.
      if (reminder.time > now || MoveOn(reminder, now)) state.waiting.push_back(std::move(reminder));
    }
  });
}

void Reminders::UseTimers(const std::string& player, const std::string& folder) {
  if (!ReminderTimers::AreThere()) return;
  Plans& state = ThePlans();
  state.timers = std::make_unique<ReminderTimers>(player, folder);
  state.timers->Keep(state.waiting);
}

void Reminders::Schedule(Reminder reminder) {
  Plans& state = ThePlans();
  std::erase_if(state.waiting, [&](const Reminder& old) { return old.id == reminder.id; });
  state.shown.erase(reminder.id);
  state.waiting.push_back(std::move(reminder));
  Save();
}

void Reminders::Cancel(int id) {
  Plans& state = ThePlans();
  state.shown.erase(id);
  if (std::erase_if(state.waiting, [&](const Reminder& old) { return old.id == id; }) > 0) Save();
}

void Reminders::CancelAll() {
  ThePlans().shown.clear();
  ThePlans().waiting.clear();
  Save();
}

Reminders::Status Reminders::StatusOf(int id) {
  const Plans& state = ThePlans();
  // A repeated reminder stays in this list, so it counts as scheduled even after it was shown.
  if (std::any_of(state.waiting.begin(), state.waiting.end(), [&](const Reminder& old) { return old.id == id; })) {
    return Status::Scheduled;
  }
  return state.shown.contains(id) ? Status::Delivered : Status::Undetermined;
}

void Reminders::ShowDue(std::int64_t now) {
  Plans& state = ThePlans();
  std::vector<Reminder> due;
  bool hasChanged = false;
  std::erase_if(state.waiting, [&](Reminder& reminder) {
    if (reminder.time > now) return false;
    hasChanged = true;
    const bool isLast = !MoveOn(reminder, now);
    // The delay counts from the latest time that was due, one period before the new one: if
    // `MoveOn` went to 1300 with period 100, that is 1200, so at 1250 the reminder is 50 seconds
    // late.
    const std::int64_t time = isLast ? reminder.time : reminder.time - reminder.repeatSeconds;
    if (now - time < longestDelay) due.push_back(reminder);
    return isLast;
  });
  if (!hasChanged) return;
  // Saved before showing, so that a crash in `shower` doesn't bring the same reminder again.
  // `shower` may change the list, because `due` holds copies.
  Save();
  for (const Reminder& reminder : due) {
    state.shown.insert(reminder.id);
    log::Guard("Reminders", [&] { shower(reminder); });
  }
}

std::string Reminders::WithoutMarkup(const std::string& text) {
  std::string plain;
  for (const char c : text) {
    // The characters are escaped, not dropped, so the player still sees them.
    if (c == '&') {
      plain += "&amp;";
    } else if (c == '<') {
      plain += "&lt;";
    } else {
      plain += c;
    }
  }
  return plain;
}

}  // namespace veloria
