#include "social/push/NotificationsManager.h"

#include "base/DateTime.h"
#include "base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Reminders.h"
#include "launch/StartSteps.h"
#include "player/PlayerData.h"
#include "ui/language/LanguageManager.h"

namespace veloria {

namespace {

// Invitations to come back, each once for an installation.
const bool areRemindersPlugged = StartSteps::Plug("SetNotifications", [] {
  constexpr std::pair<const char*, const char*> reminders[] = {
      {"day_001", "day_1"}, {"day_007", "day_7"}, {"day_030", "day_30"}};
  for (const auto& [marker, reminder] : reminders) {
    if (Preferences::GetInt(marker) != 0) continue;
    NotificationsManager::SetNotification(reminder);
    PlayerData::Save(marker, 1);
  }
});

}  // namespace

void NotificationsManager::SetNotification(const std::string& notifId, int duration) {
  log::Guard("SetNotification", [&] {
    const Json all = ReadAsset("notifications.json");
    const Json::List& entries = all.Entries();
    const auto found = std::ranges::find_if(entries, [&](const Json& one) { return one["id"] == Json(notifId); });
    if (found == entries.end()) return;
    const bool isFarsi = LanguageManager::IsFarsi();
    const int seconds = duration == -1 ? (*found)["duration_Second"].As<int>() : duration;
    // The number is that of the entry: a second one of its kind takes the place of the first.
    Reminders::Schedule(
        {.id = static_cast<int>(found - entries.begin()),
         .title = (*found)[isFarsi ? "fa_title" : "en_title"].As<std::string>(),
         .text = Preferences::GetString("name") + ", " + (*found)[isFarsi ? "fa_text" : "en_text"].As<std::string>(),
         .time = static_cast<std::int64_t>(DateTime::Now().Plus(seconds).UnixSeconds())});
  });
}

}  // namespace veloria
