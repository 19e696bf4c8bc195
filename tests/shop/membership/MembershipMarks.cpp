/*
 * Tests when the VIP reminder is due: with two days of credit it comes after one day, 86400
 * seconds from now, and not ten seconds earlier.
 */
#include "base/DateTime.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Reminders.h"
#include "player/economy/VipManager.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

TEST_F(MainScene, ADeviceTellsOfTheLastDayOfVip) {
  Preferences::SetString("name", "Shirin");
  std::vector<std::string> shown;
  // Collects reminders instead of showing them. The static function is put back at the end, since
  // this one refers to local variables.
  const auto usual = std::exchange(Reminders::shower, [&](const Reminders::Reminder& reminder) {
    if (reminder.title == "VIP") shown.push_back(reminder.text);
  });
  const auto now = static_cast<std::int64_t>(DateTime::Now().UnixSeconds());
  VipManager::SetVIPm(true);
  VipManager::creditTime = 2;
  VipManager::changed.Invoke();
  Reminders::ShowDue(now + 86'390);
  EXPECT_EQ(shown.size(), 0u);
  Reminders::ShowDue(now + 86'410);
  ASSERT_EQ(shown.size(), 1u);
  EXPECT_TRUE(shown[0].starts_with("Shirin، ")) << shown[0];
  Reminders::shower = usual;
}

}  // namespace
}  // namespace veloria
