/*
 * Checks the saved settings, the hand-over of links to a running game, and a few questions that
 * the game asks the system. Settings are reached through static functions, so the tests stand for
 * a restart by opening the same folder again, and stand for passing time by handing their own
 * seconds to SaveSoon. Hooks such as `warn`, `addressOpener` and `hear` are replaced by lambdas
 * that note what they were told. Those lambdas refer to local variables, so each test clears its
 * hook before it ends.
 */
#include "engine/platform/Preferences.h"

#include <gmock/gmock.h>
#include <sys/stat.h>

#include <filesystem>
#include <fstream>

#include "base/FolderLock.h"
#include "base/Log.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/platform/OpenedLinks.h"

namespace veloria {
namespace {

class PreferencesTest : public testing::Test {
 protected:
  void SetUp() override {
    std::filesystem::remove_all(folder);
    // Opened only after the old folder is gone, so nothing that an interrupted run left behind is
    // read as a setting.
    Preferences::Open(folder);
  }
  void TearDown() override { std::filesystem::remove_all(folder); }
  std::string folder = testing::TempDir() + "veloria-preferences";
};

TEST_F(PreferencesTest, KeepsEveryKindOverARestart) {
  Preferences::SetInt("coin", 500);
  Preferences::SetFloat("volume", 0.1f);
  Preferences::SetFloat("whole", 1);
  Preferences::SetString("name", "007");
  Preferences::SetInt("replaced", 1);
  Preferences::SetString("replaced", "متن");
  Preferences::SaveSoon(10);
  // By this second call, 0.3 seconds after the first, the file must have been written. Otherwise
  // the copy below throws, as it finds nothing to copy.
  Preferences::SaveSoon(10.3);
  // Pretends that the game was killed: what it hasn't saved until now is lost.
  Preferences::SetInt("late", 1);
  std::filesystem::copy(folder + "/preferences.json", folder + "/kept");
  Preferences::Open(folder);
  // The copy goes back only after the first Open. If that Open writes "late" into the file, the
  // copy replaces it before the second Open reads.
  std::filesystem::rename(folder + "/kept", folder + "/preferences.json");
  Preferences::Open(folder);
  EXPECT_EQ(Preferences::GetInt("coin"), 500);
  EXPECT_EQ(Preferences::GetString("volume"), "0.1");
  // A value keeps its kind. Although 1 is a whole number, it was stored as a float, so asking for
  // an integer gives the fallback 7.
  EXPECT_EQ(Preferences::GetInt("whole", 7), 7);
  EXPECT_EQ(Preferences::GetString("name"), "007");
  EXPECT_EQ(Preferences::GetString("coin"), "500");
  EXPECT_EQ(Preferences::GetString("replaced"), "متن");
  EXPECT_FALSE(Preferences::Has("late"));
}

TEST_F(PreferencesTest, ADamagedFileIsPutAside) {
  // The stream is a temporary, so the torn JSON is flushed and closed before Open reads it on the
  // next line.
  std::ofstream(folder + "/preferences.json") << "{\"integers\":";
  Preferences::Open(folder);
  Preferences::SetInt("coin", 1);
  Preferences::Save();
  // The damaged file must still be there after Save has written new settings.
  EXPECT_TRUE(std::filesystem::exists(folder + "/preferences.json.damaged"));
}

TEST_F(PreferencesTest, WhatAFullDiskRefusesIsToldNowAndThenAndSavedAsSoonAsThereIsRoom) {
  // Creates folders with the names of the files in which the settings are saved. So saving fails, as on a full disk.
  for (const char* file : {"/preferences.json.new", "/credentials.json.new"}) {
    std::filesystem::create_directory(folder + file);
  }
  int lines = 0;
  int warnings = 0;
  log::SetListener([&](log::Level, std::string_view) { ++lines; });
  // Pretends that the game can't show its first warning about failed saving, because it has no screen yet.
  Preferences::warn = [&] { return ++warnings > 1; };
  Credentials::Set("jwt_token", "secret");
  Preferences::SetInt("coin", 1);
  double now = 0;
  // Goes through 90 seconds in steps of 0.1, about 900 calls, with both files failing throughout.
  // That may give one log line, and three calls of `warn`: the one that couldn't be shown and two
  // that could.
  for (; now < 90; now += 0.1) Preferences::SaveSoon(now);
  log::SetListener({});
  Preferences::warn = nullptr;
  EXPECT_EQ(lines, 1);
  EXPECT_EQ(warnings, 3);
  for (const char* file : {"/preferences.json.new", "/credentials.json.new"}) std::filesystem::remove(folder + file);
  // Goes on from the time reached above, since `now` must not run backwards. Three seconds with
  // room on the disk have to be enough for both files.
  for (const double end = now + 3; now < end; now += 0.1) Preferences::SaveSoon(now);
  EXPECT_TRUE(std::filesystem::exists(folder + "/preferences.json"));
  EXPECT_TRUE(std::filesystem::exists(folder + "/credentials.json"));
}

TEST_F(PreferencesTest, SecretsAreForTheOwnerOnly) {
  Credentials::Set("jwt_token", "secret");
  Preferences::Open(folder);
  EXPECT_EQ(Credentials::Get("jwt_token"), "secret");
  struct stat facts{};
  ASSERT_EQ(stat((folder + "/credentials.json").c_str(), &facts), 0);
  // The mask removes the bits for the kind of file, and leaves the permissions: 0600 lets the
  // owner read and write, and nobody else do anything.
  EXPECT_EQ(facts.st_mode & 0777, 0600u);
}

TEST(Application, OpensOnlyAddressesOfTheWebAndOfMailboxes) {
  std::vector<std::string> opened;
  Application::addressOpener = [&](const std::string& address) { opened.push_back(address); };
  // Only the first two may reach the opener. The others have another scheme, a space within the
  // address, or no scheme.
  for (const char* address : {"https://a.example/x?y=1&z", "mailto:a@b.example", "file:///etc/passwd", "javascript:1",
                              "http://a b", "x; rm -r /"}) {
    Application::OpenAddress(address);
  }
  Application::addressOpener = nullptr;
  EXPECT_EQ(opened, (std::vector<std::string>{"https://a.example/x?y=1&z", "mailto:a@b.example"}));
  for (const char* name : {"", "..", "../x", "a/b", ".hidden"}) EXPECT_FALSE(IsPlainFileName(name)) << name;
  EXPECT_TRUE(IsPlainFileName("splash-01.asset"));
}

TEST(OpenedLinks, ReachTheGameThatRunsAlreadyOnce) {
  const std::string folder = testing::TempDir() + "opened-links";
  std::filesystem::create_directories(folder);
  const FolderLock running(folder);
  // The lock is refused even within the same process while `running` holds it.
  EXPECT_THROW(FolderLock second(folder), FolderTaken);
  // The empty link is dropped: only "a" and "b" are heard below, in the order in which they were
  // handed over.
  for (const char* link : {"veloria:?gift_code=a", "", "veloria:?gift_code=b"}) OpenedLinks::HandOver(folder, link);
  // Links that the player has opened stay in their file until a part of the game listens for them.
  OpenedLinks::Take(folder);
  std::vector<std::string> heard;
  OpenedLinks::hear = [&](const std::string& link) { heard.push_back(link); };
  EXPECT_TRUE(OpenedLinks::Take(folder));
  EXPECT_FALSE(OpenedLinks::Take(folder));
  // If another program is still writing a link into the file, the game waits until the link is complete.
  std::ofstream late(folder + "/links", std::ios::app);
  EXPECT_FALSE(OpenedLinks::Take(folder));
  // The line break marks the link as complete. The flush brings it into the file while `late`
  // stays open.
  late << "veloria:?gift_code=c\n" << std::flush;
  EXPECT_TRUE(OpenedLinks::Take(folder));
  OpenedLinks::hear = nullptr;
  EXPECT_EQ(heard, (std::vector<std::string>{"veloria:?gift_code=a", "veloria:?gift_code=b", "veloria:?gift_code=c"}));
}

TEST(Application, SeesThatMemoryRunsShort) {
  const std::string path = testing::TempDir() + "memory-facts";
  // MemFree is the same in both rounds, so MemAvailable must decide: 900000 of 8000000 kB is about
  // 11%, which is enough, and 300000 is under 4%, which is short.
  for (const auto& [available, isShort] : {std::pair("900000", false), std::pair("300000", true)}) {
    std::ofstream(path) << "MemTotal: 8000000 kB\nMemFree: 100000 kB\nMemAvailable: " << available << " kB\n";
    EXPECT_EQ(Application::IsMemoryShort(path), isShort) << available;
  }
  EXPECT_FALSE(Application::IsMemoryShort("/missing"));
}

}  // namespace
}  // namespace veloria
