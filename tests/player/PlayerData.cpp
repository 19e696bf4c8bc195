/*
 * Checks the copy of the player's settings that is kept as JSON text under "savedata". Save writes
 * a value both as a setting of its own and into that text, InitialPrefsFromJson turns such a text
 * back into settings, and Remove takes a name out again.
 */
#include "player/PlayerData.h"

#include <gtest/gtest.h>

#include "engine/platform/Preferences.h"

namespace veloria {
namespace {

class PlayerDataTest : public testing::Test {
 protected:
  // Settings outlast a single test, so each one begins by emptying them.
  void SetUp() override { Preferences::DeleteAll(); }
};

TEST_F(PlayerDataTest, MirrorsEveryKindAsTextInPlace) {
  PlayerData::Save("coin", 1);
  PlayerData::Save("half", 0.5);
  PlayerData::Save("flag", true);
  PlayerData::Save("name", "سارا \"x\"");
  // Saving again changes the value but leaves the entry in its first place.
  PlayerData::Save("coin", 500);
  EXPECT_EQ(Preferences::GetInt("coin"), 500);
  EXPECT_EQ(Preferences::GetInt("flag"), 1);
  EXPECT_EQ(Preferences::GetString("savedata"),
            "{\n  \"coin\": \"500\",\n  \"half\": \"0.5\",\n  \"flag\": \"True\",\n  \"name\": \"سارا \\\"x\\\"\"\n}");
}

TEST_F(PlayerDataTest, ADamagedRecordIsBegunAnew) {
  // Text that breaks off, valid JSON that is no object, and nothing at all.
  for (const char* damaged : {"{\"coin\": \"5", "[1]", ""}) {
    Preferences::SetString("savedata", damaged);
    PlayerData::Save("coin", 500);
    EXPECT_EQ(Preferences::GetString("savedata"), "{\n  \"coin\": \"500\"\n}") << damaged;
  }
}

TEST_F(PlayerDataTest, RestoresWithoutTurningNamesIntoNumbers) {
  PlayerData::InitialPrefsFromJson(
      R"({"coin":"500","flag":"True","name":"007","client_id":"12e5","rate":0.5,"none":null,"kept":"1"})", {"kept"});
  EXPECT_EQ(Preferences::GetInt("coin"), 500);
  EXPECT_EQ(Preferences::GetInt("flag"), 1);
  // As a number it would come back as 7, and the id below as 1200000.
  EXPECT_EQ(Preferences::GetString("name"), "007");
  EXPECT_EQ(Preferences::GetString("client_id"), "12e5");
  EXPECT_EQ(Preferences::GetString("rate"), "0.5");
  EXPECT_FALSE(Preferences::Has("none"));
  EXPECT_FALSE(Preferences::Has("kept"));
  PlayerData::Remove("name");
  EXPECT_EQ(Preferences::GetString("savedata").find("007"), std::string::npos);
}

}  // namespace
}  // namespace veloria
