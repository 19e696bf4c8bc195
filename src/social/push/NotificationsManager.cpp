#include "social/push/NotificationsManager.h"

#include <functional>

#include "base/AtStart.h"
#include "base/DateTime.h"
#include "base/Log.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Reminders.h"
#include "player/PlayerData.h"
#include "ui/language/LanguageManager.h"

namespace veloria {

namespace {

// Schedules the reminders to play again after 1, 7 and 30 days, each of them once per installation.
VELORIA_AT_START {
  StartSteps::Register("SetNotifications", [] {
    constexpr std::pair<const char*, const char*> reminders[] = {
        {"day_001", "day_1"}, {"day_007", "day_7"}, {"day_030", "day_30"}};
    for (const auto& [marker, reminder] : reminders) {
      if (Preferences::GetInt(marker) != 0) continue;
      NotificationsManager::SetNotification(reminder);
      PlayerData::Save(marker, 1);
    }
  });
}

// Finds the reminder with this name in assets/notifications.json, and calls `use` with it and its number in the file.
void WithReminder(const std::string& name, const std::function<void(const Json& reminder, int id)>& use) {
  log::Guard("Reminder " + name, [&] {
    const Json all = ReadAsset("notifications.json");
    const Json::List& entries = all.Entries();
    const auto found = std::ranges::find_if(entries, [&](const Json& one) { return one["id"] == Json(name); });
    if (found != entries.end()) use(*found, static_cast<int>(found - entries.begin()));
  });
}

}  // namespace

void NotificationsManager::SetNotification(const std::string& notifId, int duration) {
  WithReminder(notifId, [duration](const Json& reminder, int id) {
    const bool isFarsi = LanguageManager::IsFarsi();
    const int seconds = duration == -1 ? reminder["duration_Second"].As<int>() : duration;
    // The number identifies the reminder: if the same one is already scheduled, the new one replaces it.
    Reminders::Schedule({.id = id,
                         .title = reminder[isFarsi ? "fa_title" : "en_title"].As<std::string>(),
                         .text = Preferences::GetString("name") + (isFarsi ? "، " : ", ") +
                                 reminder[isFarsi ? "fa_text" : "en_text"].As<std::string>(),
                         .time = static_cast<std::int64_t>(DateTime::Now().Plus(seconds).UnixSeconds())});
  });
}

void NotificationsManager::Cancel(const std::string& notifId) {
  WithReminder(notifId, [](const Json&, int id) { Reminders::Cancel(id); });
}

}  // namespace veloria
