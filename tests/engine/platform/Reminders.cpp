/*
 * Checks when reminders come, and how they are passed to a Linux desktop. Time is a plain number
 * of seconds given to Open and ShowDue, so no test has to wait for a reminder to fall due. The
 * first fixture replaces `shower` by a list of titles. The second one also puts small scripts in
 * front of the real desktop programs, and then reads which arguments they got and which systemd
 * units were written.
 */
#include "engine/platform/Reminders.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "base/ProgramFolder.h"
#include "engine/platform/Files.h"

namespace veloria {
namespace {

using Status = Reminders::Status;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

class RemindersTest : public testing::Test {
 protected:
  void SetUp() override {
    std::filesystem::create_directories(folder);
    Reminders::Open(folder, 0);
    Reminders::shower = [this](const Reminders::Reminder& reminder) { shown.push_back(reminder.title); };
  }
  void TearDown() override {
    // Reminders keeps its hook between tests, and the lambda of SetUp refers to this fixture, so
    // it has to go before the fixture does.
    Reminders::shower = usual;
    std::filesystem::remove_all(folder);
  }
  std::string folder = testing::TempDir() + "veloria-reminders";
  // Filled when the fixture is constructed, thus before SetUp replaces the hook. It keeps the real
  // way of showing a reminder, for TearDown and for the test that calls it.
  std::function<void(const Reminders::Reminder&)> usual = Reminders::shower;
  std::vector<std::string> shown;
};

TEST_F(RemindersTest, ComeOnceUnlessReplacedCancelledOrRepeated) {
  Reminders::Schedule({.id = 1, .title = "old", .time = 100});
  // The same id replaces the reminder, so "old" doesn't come at 100.
  Reminders::Schedule({.id = 1, .title = "new", .time = 200});
  Reminders::Schedule({.id = 2, .title = "cancelled", .time = 100});
  Reminders::Schedule({.id = 3, .title = "daily", .time = 150, .repeatSeconds = 100});
  Reminders::Cancel(2);
  Reminders::ShowDue(149);
  EXPECT_THAT(shown, ElementsAre());
  // Both are due by now, and the second call at the same time must add nothing. "daily" was due at
  // 150 and moves on to 250, which is why its status stays Scheduled.
  Reminders::ShowDue(220);
  Reminders::ShowDue(220);
  EXPECT_THAT(shown, ElementsAre("new", "daily"));
  EXPECT_EQ(Reminders::StatusOf(1), Status::Delivered);
  EXPECT_EQ(Reminders::StatusOf(2), Status::Undetermined);
  EXPECT_EQ(Reminders::StatusOf(3), Status::Scheduled);
  Reminders::ShowDue(250);
  EXPECT_THAT(shown, ElementsAre("new", "daily", "daily"));
}

TEST_F(RemindersTest, ThoseOfANightAsleepDontComeTogetherInTheMorning) {
  constexpr int hour = 3600;
  Reminders::Schedule({.id = 1, .title = "in the evening", .time = 21 * hour, .repeatSeconds = 24 * hour});
  Reminders::Schedule({.id = 2, .title = "at night", .time = 28 * hour});
  Reminders::Schedule({.id = 3, .title = "in the morning", .time = 32 * hour, .repeatSeconds = 24 * hour});
  // It is ten minutes past the morning reminder, which still comes. The one of the night is over
  // four hours late and the one of the evening over eleven, so both are left out.
  Reminders::ShowDue(32 * hour + 600);
  EXPECT_THAT(shown, ElementsAre("in the morning"));
  // This is 21 + 24 hours: missing one evening doesn't end or shift the repetition.
  Reminders::ShowDue(45 * hour);
  EXPECT_THAT(shown, ElementsAre("in the morning", "in the evening"));
}

TEST_F(RemindersTest, WaitOverARestartButNeverComeLate) {
  Reminders::Schedule({.id = 1, .title = "missed", .time = 100});
  Reminders::Schedule({.id = 2, .title = "later", .text = "متن", .time = 500});
  Reminders::Schedule({.id = 3, .title = "daily", .time = 100, .repeatSeconds = 150});
  // Reopening at 300 drops what fell due before. "daily" passes over 100 and 250, so its next time
  // is 400, and ShowDue(500) shows it once.
  Reminders::Open(folder, 300);
  Reminders::ShowDue(300);
  EXPECT_THAT(shown, ElementsAre());
  Reminders::ShowDue(500);
  EXPECT_THAT(shown, ElementsAre("later", "daily"));
}

// Tests of reminders on a desktop computer. The programs that normally show them are replaced by the tests' own ones.
class DesktopRemindersTest : public RemindersTest {
 protected:
  void SetUp() override {
    RemindersTest::SetUp();
    std::filesystem::create_directories(folder + "/systemd/private");
    // The test's folder comes first, so its scripts are found before real programs of the same
    // name. The old path stays behind it, because the scripts themselves need cat and mv.
    setenv("PATH", (folder + ":" + path).c_str(), 1);
    setenv("XDG_RUNTIME_DIR", folder.c_str(), 1);
    setenv("XDG_CONFIG_HOME", folder.c_str(), 1);
  }
  void TearDown() override {
    // Open waits for calls that are still under way. This must come before PATH is put back, or a
    // late call could reach the real programs of the desktop.
    Reminders::Open(folder, 0);
    setenv("PATH", path.c_str(), 1);
    unsetenv("XDG_RUNTIME_DIR");
    unsetenv("XDG_CONFIG_HOME");
    RemindersTest::TearDown();
  }
  // Installs a program of this name that writes down the arguments with which the game calls it.
  void Install(const std::string& name) {
    // The script adds a line to `told`, with a bar after each argument. It writes to a second file
    // and renames that, so a reader never sees half a line. On the first call `told` doesn't exist
    // yet, and the complaint of cat is thrown away.
    std::ofstream(folder + "/" + name) << "#!/bin/sh\ncd \"${0%/*}\"\n(cat told; printf '%s|' \"$@\"; echo) "
                                       << ">told.new 2>/dev/null\nmv told.new told\n";
    std::filesystem::permissions(folder + "/" + name, std::filesystem::perms::owner_all);
  }
  std::string Told() { return ReadFile(folder + "/told").value_or(""); }
  std::string Unit(const std::string& name) { return ReadFile(folder + "/systemd/user/" + name).value_or(""); }
  const std::string path = std::getenv("PATH");
};

TEST_F(DesktopRemindersTest, GetsPlainText) {
  Install("notify-send");
  usual({.title = "--a; b", .text = "<b>Sara</b> & $(c)"});
  // The program runs beside the test, so this looks every 10 ms, for up to about 5 seconds.
  for (int i = 0; i < 500 && Told().empty(); ++i) usleep(10'000);
  // The "--" ends the options, so a title that begins with dashes stays a title. In the text, "&"
  // and "<" are escaped, while "$(c)" arrives unchanged.
  EXPECT_EQ(Told(), "--app-name=Veloria|--|--a; b|&lt;b>Sara&lt;/b> &amp; $(c)|\n");
}

TEST_F(DesktopRemindersTest, RemindsWhileTheGameIsClosed) {
  Install("systemctl");
  Reminders::Schedule({.id = 1, .title = "cancelled", .time = 1'900'000'000});
  Reminders::Schedule({.id = 2,
                       .title = "5% \"off\"\nExecStart=x",
                       .text = "$HOME <i>\\",
                       .time = 1'900'000'000,
                       .repeatSeconds = 100});
  Reminders::UseTimers("sara", folder + "/her data");
  Reminders::Cancel(1);
  Reminders::Open(folder, 0);  // waits until all reminders have been passed to the desktop's programs
  EXPECT_EQ(Told(),
            "--user|--quiet|enable|--now|veloria-sara-1.timer|veloria-sara-2.timer|\n"
            "--user|--quiet|disable|--now|veloria-sara-1.timer|\n"
            "--user|--quiet|enable|--now|veloria-sara-2.timer|\n");
  EXPECT_EQ(Unit("veloria-sara-1.timer") + Unit("veloria-sara-1.service"), "");
  // The repetition is written as a list of single times, 100 seconds apart.
  EXPECT_THAT(Unit("veloria-sara-2.timer"), HasSubstr("\nOnCalendar=@1900000000\nOnCalendar=@1900000100\n"));
  // A percent sign is doubled, since systemd would expand it, and quotes and backslashes are
  // escaped. The line break in the title becomes a space, so "ExecStart=x" can't become a setting
  // of its own.
  EXPECT_THAT(Unit("veloria-sara-2.service"),
              AllOf(HasSubstr("-- \"5%% \\\"off\\\" ExecStart=x\" \"$HOME &lt;i>\\\\\"\n"),
                    HasSubstr("\nExecCondition=:test -d \"" + ProgramFolder().string() + "\"\n"),
                    HasSubstr("\nExecCondition=:flock --nonblock \"" + folder + "/her data/lock\" true\n"),
                    HasSubstr("\"test $((($(date +%%s) - 1900000000) %% 100)) -lt 3600\"\n")));
}

}  // namespace
}  // namespace veloria
