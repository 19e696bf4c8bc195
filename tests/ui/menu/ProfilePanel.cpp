/*
 * Checks what the profile panel shows, by calling its methods or changing the player's statistics
 * and then reading its fields. The panel comes from the loaded main scene, and the statistics
 * reach its text without a further call from the test.
 */
#include "ui/menu/ProfilePanel.h"

#include "engine/draw/Box.h"
#include "engine/draw/Text.h"
#include "engine/ui/InputField.h"
#include "player/economy/Economy.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class ProfilePanelTest : public MainScene {
 protected:
  ProfilePanel& panel = *ProfilePanel::instance;
};

TEST_F(ProfilePanelTest, FourBandsOfLevelsShineInTheirOwnColour) {
  // The pairs lie on both sides of each border: 98 and 99, 298 and 299, 748 and 749. A level of -1
  // belongs to the highest band, not the lowest.
  const std::pair<int, int> cases[] = {{0, 0}, {98, 0}, {99, 1}, {298, 1}, {299, 2}, {748, 2}, {749, 3}, {-1, 3}};
  for (const auto& [level, band] : cases) {
    panel.SetBorderColor(level);
    EXPECT_EQ(panel.avatarShines[0]->glow.color, panel.shineColor[static_cast<std::size_t>(band)]) << level;
  }
}

TEST_F(ProfilePanelTest, GuestsKeepTheirNameAndNamesAreLatin) {
  const std::string guest = panel.myName[0]->text;
  EXPECT_THAT(guest, testing::MatchesRegex("Guest[0-9][0-9][0-9][0-9]"));
  panel.SetProfileData();
  EXPECT_EQ(panel.myName[0]->text, guest);

  panel.nameInputField = Object::Create("name").Add<InputField>();
  for (const char* name : {"Sara", "Zoé", "سa", ""}) {
    panel.nameInputField->SetText(name);
    panel.CheckNameValidation(name);
    EXPECT_EQ(panel.nameInputField->Text(), name);
  }
  // Persian letters after Latin ones are cut off, while the one before a Latin letter in the list
  // above stays.
  panel.CheckNameValidation("Saraسارا");
  EXPECT_EQ(panel.nameInputField->Text(), "Sara");
}

TEST_F(ProfilePanelTest, ThePercentageIsThatOfAllGames) {
  EXPECT_EQ(panel.win->text, "0 %");
  Economy::IncreaseGameModeOfflineLose("esfahan");
  Economy::CountWin();
  EXPECT_EQ(panel.win->text, "100 %");
  // The win is measured against the calls of IncreaseGameModeOfflineLose and is not added to them:
  // 1 of 1 is 100 %, and 1 of 3 is 33 %, not 1 of 4.
  for (int i = 0; i < 2; ++i) Economy::IncreaseGameModeOfflineLose("esfahan");
  EXPECT_EQ(panel.win->text, "33 %");
}

}  // namespace
}  // namespace veloria
