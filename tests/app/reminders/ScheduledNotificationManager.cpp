/*
 * Checks that the planned reminders follow the configuration. Configure puts one record into the
 * stored settings, Start has them read and then initialises the manager, and the test asks for the
 * status afterwards. ShowDue plays the clock: it is given moments in seconds, and what it shows
 * lands in a list.
 */
#include "app/reminders/ScheduledNotificationManager.h"

#include "base/DateTime.h"
#include "engine/platform/Reminders.h"
#include "services/settings/Configuration.h"
#include "tests/Device.h"

namespace veloria {
namespace {

using Status = Reminders::Status;

void Start(const std::string& records) {
  Preferences::SetString("appConfig", Json(Json::Record{{"data", "{}"}, {"game_data", records}}).Write());
  // The settings must be read before Init, which plans the reminders from them.
  Configuration::Read();
  ScheduledNotificationManager::Init();
}

void Configure(const std::string& conditions) {
  Start(R"([{"name":"scheduled_notifications","steps":[{"name":"abc","win_conditions":[)" + conditions +
        R"(,{"item":"title_en","item_count":"Tea"},{"item":"title_fa","item_count":"چای"}]}]}])");
}

TEST_F(Device, RemindersComeAtTheirTimeUntilTheConfigurationDropsThem) {
  constexpr int id = 1099313834;
  EXPECT_EQ(ScheduledNotificationManager::GetNotificationId("abc"), id);
  std::vector<std::string> shown;
  // The new function refers to a local list, so the usual one is put back at the end of the test.
  const auto usual =
      std::exchange(Reminders::shower, [&](const Reminders::Reminder& reminder) { shown.push_back(reminder.title); });
  const std::string time = R"(,{"item":"repeat_interval","item_count":"1"},{"item":"fire_time","item_count":)";

  // No day has an hour 25, so nothing is planned.
  Configure(R"({"item":"enable","item_count":"1"})" + time + "\"25:00\"}");
  EXPECT_EQ(Reminders::StatusOf(id), Status::Undetermined);
  Configure(R"({"item":"enable","item_count":"1"})" + time + "\"09:00\"}");
  EXPECT_EQ(Reminders::StatusOf(id), Status::Scheduled);
  const std::int64_t now = DateTime::Now().Milliseconds() / 1000;
  Reminders::ShowDue(now);
  EXPECT_TRUE(shown.empty());  // no reminder is shown at once, even if its time of day has already passed today
  // 24 hourly steps cover one whole day from any starting time, so 09:00 falls due exactly once.
  for (int hour = 1; hour <= 24; ++hour) Reminders::ShowDue(now + hour * 3600);
  EXPECT_EQ(shown.size(), 1u);
  Configure(R"({"item":"enable","item_count":"0"})" + time + "\"09:00\"}");
  EXPECT_EQ(Reminders::StatusOf(id), Status::Undetermined);
  Configure(R"({"item":"enable","item_count":"1"})" + time + "\"09:00\"}");
  EXPECT_EQ(Reminders::StatusOf(id), Status::Scheduled);
  Start("[]");
  EXPECT_EQ(Reminders::StatusOf(id), Status::Undetermined);
  Reminders::shower = usual;
}

}  // namespace
}  // namespace veloria
