/*
 * Brings the scheduled reminders in line with the configuration, as one of the start steps. Init
 * derives an id from each enabled reminder's name, schedules those whose status is undetermined,
 * cancels the ones from the stored list that are no longer wanted, and stores the new list. The
 * ids tie one run to the next, so a name must give the same id each time; a change to
 * GetNotificationId would make the stored reminders look unwanted.
 */
#include "app/reminders/ScheduledNotificationManager.h"

#include "base/AtStart.h"
#include "base/DateTime.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Words.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Reminders.h"
#include "services/settings/Configuration.h"
#include "ui/language/LanguageManager.h"

namespace veloria {

namespace {

VELORIA_AT_START {
  StartSteps::Register("ScheduledNotificationManager.Init", [] { ScheduledNotificationManager::Init(); });
}

// Holds the ids that the last run wanted, as a JSON list of strings.
constexpr const char* scheduledKey = "scheduled_notifications_S_N_Default";
constexpr int secondsOfDay = 24 * 3600;

// Reads one of a reminder's texts in the player's language. In the configuration they have the form "English_Persian".
std::string Pick(const Challenge::Step& texts, std::size_t index) {
  // An index out of range throws. The guard around each reminder in Init catches this, so the
  // others are still scheduled.
  const Words both = Words::Split(texts.win_conditions->at(index).item_count.value());
  return LanguageManager::IsFarsi() ? both.fa : both.en;
}

struct Message {
  std::string title;
  std::string text;
};

// Chooses one of the reminder's messages at random. If the configuration lists none, uses the title and the text of the
// reminder itself.
Message GetRandomMessage(const Challenge::Step& reminder) {
  if (const Challenge* messages = Challenge::Find(Configuration::GameData(), "scheduled_notifications_messages")) {
    const Challenge::Step* titles = messages->FindStep(reminder.name + "_titles");
    const Challenge::Step* texts = messages->FindStep(reminder.name + "_texts");
    if (titles && texts && titles->win_conditions && texts->win_conditions) {
      // Title and text are taken at the same index and belong together, so the shorter list sets
      // the limit: 5 titles and 3 texts give an index from 0 to 2.
      const std::size_t count = std::min(titles->win_conditions->size(), texts->win_conditions->size());
      if (count > 0) {
        Random random(static_cast<std::uint64_t>(DateTime::Now().Milliseconds()));
        const auto index = static_cast<std::size_t>(random.Range(0, static_cast<int>(count)));
        return {Pick(*titles, index), Pick(*texts, index)};
      }
    }
  }
  const char* language = LanguageManager::IsFarsi() ? "fa" : "en";
  return {reminder.Text(std::string("title_") + language), reminder.Text(std::string("text_") + language)};
}

// The next time at which the reminder is due: today at its time of day or, if that is over, after `days` days.
DateTime FireTime(const Challenge::Step& reminder, int days) {
  // For example, with "18:30" and 2 days, a call at 17:00 gives today at 18:30, and one at 19:00
  // gives 18:30 two days later.
  const std::string time = reminder.Text("fire_time");
  const auto clock = DateTime::Parse(time, "H:m");
  if (!clock) throw Error("Invalid time format: " + time);
  const DateTime now = DateTime::Now();
  const DateTime::Fields today = now.Local();
  const DateTime::Fields at = clock->Local();
  const DateTime fire = DateTime::FromLocal(today.year, today.month, today.day, at.hour, at.minute);
  return fire < now ? fire.Plus(days * secondsOfDay) : fire;
}

// The message is drawn once, here, and handed over together with the interval, so the repeats
// aren't drawn anew by this code.
void Schedule(const Challenge::Step& reminder, int id) {
  const int days = reminder.Number("repeat_interval");
  const DateTime fire = FireTime(reminder, days);
  const Message message = GetRandomMessage(reminder);
  Reminders::Schedule({.id = id,
                       .title = message.title,
                       .text = message.text,
                       .time = fire.Milliseconds() / 1000,
                       .repeatSeconds = std::int64_t{days} * secondsOfDay});
}

// Each entry has a guard of its own, so one that isn't a number is left out without losing the
// rest.
std::vector<int> StoredIds() {
  std::vector<int> ids;
  Preferences::ForEach(
      scheduledKey, [&](const Json& id) { log::Guard("A scheduled reminder", [&] { ids.push_back(id.As<int>()); }); });
  return ids;
}

}  // namespace

void ScheduledNotificationManager::Init() {
  const Challenge* reminders = Challenge::Find(Configuration::GameData(), "scheduled_notifications");
  if (!reminders) log::Warning("scheduled_notifications Key Not Found In Events");
  std::vector<int> wanted;
  Json::List stored;
  // Without a list in the configuration the loop has nothing to do. All stored reminders are then
  // cancelled below and an empty list is saved.
  for (const Challenge::Step& reminder : reminders ? reminders->steps : std::vector<Challenge::Step>()) {
    if (reminder.Number("enable") != 1) continue;
    const int id = GetNotificationId(reminder.name);
    log::Guard("Reminder " + reminder.name, [&] {
      // A reminder with another status is left as it is, but it still counts as wanted.
      if (Reminders::StatusOf(id) == Reminders::Status::Undetermined) Schedule(reminder, id);
      // Comes after Schedule on purpose: if that throws, the id is neither wanted nor stored, and
      // the next start tries again.
      wanted.push_back(id);
      stored.emplace_back(std::to_string(id));
    });
  }
  // Must run before the new list is saved, because StoredIds reads the old one from the same key.
  for (const int id : StoredIds()) {
    if (std::find(wanted.begin(), wanted.end(), id) == wanted.end()) Reminders::Cancel(id);
  }
  Preferences::SetString(scheduledKey, Json(std::move(stored)).Write());
}

// Letters go in turn into two halves, which are joined at the end. For "a", `even` becomes 5381 *
// 33 ^ 97 = 177604 and `odd` stays 5381. The arithmetic is unsigned, so that overflow wraps around
// instead of being undefined.
int ScheduledNotificationManager::GetNotificationId(std::string_view id) {
  std::uint32_t even = 5381;
  std::uint32_t odd = 5381;
  bool isEven = true;
  for (const char letter : id) {
    std::uint32_t& half = isEven ? even : odd;
    half = half * 33 ^ static_cast<unsigned char>(letter);
    isEven = !isEven;
  }
  const auto hash = static_cast<std::int32_t>(even + odd * 1566083941u);
  // Drops the sign, so -5 becomes 5. Negating as unsigned avoids the overflow for the smallest
  // int, which has no positive counterpart and comes back unchanged.
  return hash < 0 ? static_cast<std::int32_t>(0u - static_cast<std::uint32_t>(hash)) : hash;
}

}  // namespace veloria
