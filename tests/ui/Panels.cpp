#include "engine/animation/Animation.h"
#include "engine/draw/Box.h"
#include "engine/draw/Text.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "tests/ui/MainScene.h"
#include "ui/language/LanguageManager.h"
#include "ui/popups/PopupManager.h"

namespace veloria {
namespace {

class PanelsTest : public MainScene {
 protected:
  void PressBack() {
    for (const bool isDown : {true, false}) {
      input.Hear({.kind = isDown ? RawInput::Kind::KeyDown : RawInput::Kind::KeyUp, .text = "Escape"});
      Run(0.05);
    }
  }
};

TEST_F(PanelsTest, TheBackKeyLeadsToTheMenuAndThenAsks) {
  UIManager& ui = Ui();
  for (const Panel::Place place : {Panel::Win, Panel::Lose}) {
    if (!ui.panels[place]) continue;
    ui.OpenPanel(ui.panels[place]);
    EXPECT_FALSE(ui.mainMenu->IsActive());
    PressBack();
    EXPECT_TRUE(ui.mainMenu->IsActive());
    EXPECT_FALSE(ui.panels[place]->IsActive());
  }
  ui.OpenPopup(ui.exitPanel);
  ui.OpenPopup(ui.exitPanel);
  EXPECT_FALSE(ui.exitPanel->IsActive());
  PressBack();
  EXPECT_TRUE(ui.exitPanel->IsActive());
  EXPECT_TRUE(ui.mainMenu->IsActive());
  PressBack();
  EXPECT_FALSE(ui.exitPanel->IsActive());
}

TEST_F(PanelsTest, ALaterToastTakesThePlaceOfTheTextButNotOfTheTime) {
  UIManager& ui = Ui();
  ui.OpenErrorPanel("first", "یکم");
  Run(2);
  ui.OpenErrorPanel("second", "دوم");
  EXPECT_EQ(ui.errorText->en, "second");
  EXPECT_TRUE(ui.errorPanel->GetObject().IsShown());
  Run(1.2);
  EXPECT_FALSE(ui.errorPanel->GetObject().IsShown());
}

TEST_F(PanelsTest, AnAnswerMayAskTheNextQuestion) {
  PopupManager& popups = *PopupManager::instance;
  using Type = PopupManager::type;
  std::vector<bool> answers;
  popups.OnSubmit(true);  // nobody has asked
  popups.CreatePopup("یک", "one", Type::Question, [&](bool first) {
    answers.push_back(first);
    popups.CreatePopup("دو", "two", Type::Msg, [&](bool second) {
      answers.push_back(second);
      popups.ClosePopup();
    });
  });
  popups.OnSubmit(false);
  EXPECT_EQ(popups.popUp->description->en, "two");
  EXPECT_FALSE(popups.keys[0]->IsActive());
  EXPECT_TRUE(popups.keys[1]->IsActive());
  popups.OnSubmit(true);
  EXPECT_EQ(answers, (std::vector{false, true}));
  EXPECT_FALSE(popups.popUp->GetObject().IsActive());
}

TEST_F(PanelsTest, TheLanguageIsStoredAndObjectsThatAreGoneDisturbNobody) {
  LanguageManager& languages = *LanguageManager::instance;
  EXPECT_EQ(Preferences::GetString("lan"), "fa");
  Object& gone = Object::Create("gone");
  Object& english = Object::Create("english");
  Object& persian = Object::Create("persian");
  languages.AddEnText({gone, english});
  languages.AddFaText({persian});
  gone.Destroy();
  Run(0.05);
  languages.ChangeLanguage();
  EXPECT_EQ(Preferences::GetString("lan"), "en");
  EXPECT_TRUE(english.IsActive());
  EXPECT_FALSE(persian.IsActive());
  languages.ChangeLanguage();
  EXPECT_EQ(Preferences::GetString("lan"), "fa");
  EXPECT_FALSE(english.IsActive());

  Preferences::SetString("lan", "de");
  languages.SetLanguage();
  EXPECT_EQ(Preferences::GetString("lan"), "en");
}

TEST_F(PanelsTest, FourBandsOfLevelsShineInTheirOwnColour) {
  UIManager& ui = Ui();
  const std::pair<int, int> cases[] = {{0, 0}, {98, 0}, {99, 1}, {298, 1}, {299, 2}, {748, 2}, {749, 3}, {-1, 3}};
  for (const auto& [level, band] : cases) {
    ui.SetBorderColor(level);
    EXPECT_EQ(ui.avatarShines[0]->glow.color, ui.shineColor[static_cast<std::size_t>(band)]) << level;
  }
}

TEST_F(PanelsTest, GuestsKeepTheirNameAndNamesAreLatin) {
  UIManager& ui = Ui();
  const std::string guest = ui.myName[0]->text;
  EXPECT_THAT(guest, testing::MatchesRegex("Guest[0-9][0-9][0-9][0-9]"));
  ui.SetProfileData(true);
  EXPECT_EQ(ui.myName[0]->text, guest);

  ui.nameInputField = Object::Create("name").Add<InputField>();
  for (const char* name : {"Sara", "Zoé", "سa", ""}) {
    ui.nameInputField->SetText(name);
    ui.CheckNameValidation(name);
    EXPECT_EQ(ui.nameInputField->Text(), name);
  }
  ui.CheckNameValidation("Saraس");
  EXPECT_EQ(ui.nameInputField->Text(), "Sara");
}

}  // namespace
}  // namespace veloria
