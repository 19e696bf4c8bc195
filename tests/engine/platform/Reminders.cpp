#include "engine/platform/Reminders.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/platform/Files.h"

namespace veloria {
namespace {

using Status = Reminders::Status;
using testing::ElementsAre;

class RemindersTest : public testing::Test {
 protected:
  void SetUp() override {
    std::filesystem::create_directories(folder);
    Reminders::Open(folder, 0);
    Reminders::shower = [this](const Reminders::Reminder& reminder) { shown.push_back(reminder.title); };
  }
  void TearDown() override {
    Reminders::shower = usual;
    std::filesystem::remove_all(folder);
  }
  std::string folder = testing::TempDir() + "veloria-reminders";
  std::function<void(const Reminders::Reminder&)> usual = Reminders::shower;
  std::vector<std::string> shown;
};

TEST_F(RemindersTest, ComeOnceUnlessReplacedCancelledOrRepeated) {
  Reminders::Schedule({.id = 1, .title = "old", .time = 100});
  Reminders::Schedule({.id = 1, .title = "new", .time = 200});
  Reminders::Schedule({.id = 2, .title = "cancelled", .time = 100});
  Reminders::Schedule({.id = 3, .title = "daily", .time = 150, .repeatSeconds = 100});
  Reminders::Cancel(2);
  Reminders::ShowDue(149);
  EXPECT_THAT(shown, ElementsAre());
  Reminders::ShowDue(220);
  Reminders::ShowDue(220);
  EXPECT_THAT(shown, ElementsAre("new", "daily"));
  EXPECT_EQ(Reminders::StatusOf(1), Status::Delivered);
  EXPECT_EQ(Reminders::StatusOf(2), Status::Undetermined);
  EXPECT_EQ(Reminders::StatusOf(3), Status::Scheduled);
  Reminders::ShowDue(250);
  EXPECT_THAT(shown, ElementsAre("new", "daily", "daily"));
}

TEST_F(RemindersTest, WaitOverARestartButNeverComeLate) {
  Reminders::Schedule({.id = 1, .title = "missed", .time = 100});
  Reminders::Schedule({.id = 2, .title = "later", .text = "متن", .time = 500});
  Reminders::Schedule({.id = 3, .title = "daily", .time = 100, .repeatSeconds = 150});
  Reminders::Open(folder, 300);
  Reminders::ShowDue(300);
  EXPECT_THAT(shown, ElementsAre());
  Reminders::ShowDue(500);
  EXPECT_THAT(shown, ElementsAre("later", "daily"));
}

TEST_F(RemindersTest, TheDesktopGetsPlainText) {
  const std::string program = folder + "/notify-send";
  const std::string told = folder + "/told";
  std::ofstream(program) << "#!/bin/sh\nprintf '%s|' \"$@\" > " << told << ".new\nmv " << told << ".new " << told
                         << "\n";
  std::filesystem::permissions(program, std::filesystem::perms::owner_all);
  const std::string path = std::getenv("PATH");
  setenv("PATH", (folder + ":" + path).c_str(), 1);
  usual({.title = "--a; b", .text = "<b>Sara</b> & $(c)"});
  setenv("PATH", path.c_str(), 1);
  for (int i = 0; i < 500 && !std::filesystem::exists(told); ++i) usleep(10'000);
  EXPECT_EQ(ReadFile(told).value_or(""), "--app-name=Veloria|--|--a; b|&lt;b>Sara&lt;/b> &amp; $(c)|");
}

}  // namespace
}  // namespace veloria
