#include "engine/animation/Animation.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Group.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "player/PresentGame.h"
#include "rooms/WaitPage.h"
#include "tests/MainScene.h"
#include "ui/UIManager.h"
#include "ui/language/LanguageManager.h"
#include "ui/popups/PopupManager.h"

namespace veloria {
namespace {

class PanelsTest : public MainScene {
 protected:
  void PressBack() {
    Run(0.6);  // waits, because the game ignores the back key just after a window has closed
    PressBackAtOnce();
  }
  void PressBackAtOnce() {
    for (const bool isDown : {true, false}) {
      input.Add({.kind = isDown ? RawInput::Kind::KeyDown : RawInput::Kind::KeyUp, .text = "Escape"});
      Run(0.05);
    }
  }
  void Tap(Vec2 place) {
    for (const auto kind : {RawInput::Kind::PointerDown, RawInput::Kind::PointerUp}) {
      input.Add({.kind = kind, .position = place});
      Run(0.05);
    }
  }
};

TEST_F(PanelsTest, TheBackKeyClosesWhatLiesOnTopAndShowsWhatLayBelow) {
  UIManager& ui = Ui();
  ui.OpenPanel(ui.gameMode);
  ui.OpenPopup(ui.exitPanel);
  ui.OpenPanel(ui.setting);
  EXPECT_FALSE(ui.gameMode->IsActive() || ui.exitPanel->IsActive());
  PressBack();
  EXPECT_FALSE(ui.setting->IsActive());
  EXPECT_TRUE(ui.gameMode->IsActive() && ui.exitPanel->IsActive());
  PressBack();
  EXPECT_TRUE(ui.gameMode->IsActive() && !ui.exitPanel->IsActive());
  PressBack();
  EXPECT_TRUE(ui.mainMenu->IsActive() && !ui.gameMode->IsActive());
  // In the main menu, the back key asks the player whether to leave the game.
  PressBack();
  EXPECT_TRUE(ui.mainMenu->IsActive() && ui.exitPanel->IsActive());
  PressBack();
  EXPECT_FALSE(ui.exitPanel->IsActive());
}

TEST_F(PanelsTest, AnImpatientBackKeyClosesOneThing) {
  UIManager& ui = Ui();
  ui.OpenPanel(ui.setting);
  ui.OpenPopup(ui.exitPanel);
  PressBack();
  PressBackAtOnce();
  EXPECT_TRUE(ui.setting->IsActive() && !ui.exitPanel->IsActive());
  // The game ignores the back key for a moment after the player has closed a panel by a tap.
  ui.OpenPopup(ui.exitPanel);
  ui.ClosePopup(ui.exitPanel);
  PressBackAtOnce();
  EXPECT_TRUE(ui.setting->IsActive());
  PressBack();
  EXPECT_FALSE(ui.setting->IsActive());
}

TEST_F(PanelsTest, TheWayBackIsQuickButEndsWhereThePlayerSits) {
  UIManager& ui = Ui();
  Object& first = Panels::Page("main/achievements");
  Object& second = Panels::Page("main/vip");
  Object& room = BuildPart("rooms/zoruzada/room", ui.GetObject());
  const Vec2 arrow = second.Get("back").WorldRect().Center();
  const std::function<void()> ways[] = {[&] { PressBackAtOnce(); }, [&] { Tap(arrow); }};
  for (const auto& goBack : ways) {
    // The time between two attempts to go back, in seconds; each attempt itself takes about 0.1 s more.
    for (const double pause : {0.2, 0.3, 0.4}) {
      const auto goOn = [&] {
        Run(pause);
        goBack();
      };
      ui.OpenPanel(first);
      ui.OpenPanel(second);
      Run(1);
      goBack();
      goBack();
      EXPECT_TRUE(first.IsActive()) << "a double tap";
      goOn();
      EXPECT_TRUE(ui.mainMenu->IsActive()) << pause;

      Run(1);
      ui.Sit(room);
      ui.AllowOnePage();
      ui.OpenPanel(second);
      Run(1);
      goBack();
      EXPECT_TRUE(room.IsActive());
      goOn();
      goOn();
      EXPECT_FALSE(ui.inGameSetting->IsActive()) << pause;
      Run(1);
      goBack();
      EXPECT_TRUE(ui.inGameSetting->IsActive()) << pause;
      ui.Leave();
    }
  }
}

TEST_F(PanelsTest, WhatIsOpenedLastLiesOnTopWhicheverWasBuiltFirst) {
  Object& older = Panels::Page("main/vip");
  Object& newer = Panels::Page("main/achievements");
  for (Object* page : {&newer, &older}) {
    Ui().ShowOver(*page);
    EXPECT_EQ(page->Parent()->Children().back(), page);
  }
}

TEST_F(PanelsTest, TheBackKeyWaitsWithTheServer) {
  UIManager& ui = Ui();
  ui.OpenPanel(ui.setting);
  ui.ShowLoading(true);
  PressBack();
  EXPECT_TRUE(ui.setting->IsActive());
  ui.ShowLoading(false);
  PressBack();
  EXPECT_FALSE(ui.setting->IsActive());
}

TEST_F(PanelsTest, TheBackKeyWaitsForATableOnItsWay) {
  UIManager& ui = Ui();
  WaitPage& wait = BuildPart("rooms/wait-page", ui.GetObject()).Get<WaitPage>();
  ui.waitPage = wait.GetObject();
  wait.Show({});
  PressBack();
  EXPECT_FALSE(ui.exitPanel->IsActive());
  ui.OpenPopup(ui.setting);
  ui.cover = ui.setting;  // pretends that this panel is a video advert, which covers the whole screen
  PressBack();
  EXPECT_FALSE(ui.setting->IsActive());
  ui.cover = {};
  wait.CloseAfter({}, 2);  // the wait page tells the player for two seconds that no table was found
  PressBack();
  EXPECT_FALSE(ui.exitPanel->IsActive());
  // While the wait page covers a table, the back key must not ask whether to leave the table, because that question
  // would open below the wait page.
  wait.Show({});
  ui.Sit(ui.gameMode);
  ui.OpenPopup(ui.setting);
  PresentGame::gameMode = PresentGame::GameMode::Online;
  PressBack();
  EXPECT_TRUE(ui.setting->IsActive());
  PresentGame::gameMode = PresentGame::GameMode::Offline;
}

TEST_F(PanelsTest, OnlyALongWaitIsSeen) {
  WaitPage& wait = BuildPart("rooms/wait-page", Ui().GetObject()).Get<WaitPage>();
  const Opacity& look = wait.GetObject().Get<Opacity>();
  wait.Show({});
  EXPECT_EQ(look.value, 0);
  Run(0.2);
  wait.Close();
  wait.Show({});  // the next step of the same way
  Run(0.15);
  EXPECT_GT(look.value, 0);
  Run(0.2);
  EXPECT_EQ(look.value, 1);
  wait.Close();
  Run(1);
  wait.CloseAfter({}, 2);  // words that the player should read come at once
  Run(0.2);
  EXPECT_EQ(look.value, 1);
}

TEST_F(PanelsTest, TheMainMenuEndsAllThatLayOverIt) {
  UIManager& ui = Ui();
  ui.OpenPanel(ui.gameMode);
  ui.OpenPopup(ui.exitPanel);
  ui.GoToMainMenu();
  EXPECT_FALSE(ui.gameMode->IsActive() || ui.exitPanel->IsActive());
  PressBack();
  EXPECT_TRUE(ui.exitPanel->IsActive());
}

TEST_F(PanelsTest, NobodyIsTakenFromTheirTable) {
  UIManager& ui = Ui();
  const Ref<Object> table = ui.gameMode;
  ui.Sit(table);
  ui.OpenPopup(ui.exitPanel);
  ui.OpenPanel(ui.setting);
  EXPECT_EQ(ui.errorText->en, "Can't open this section now");
  // An earlier page finishes its work only now, and tries to open the main menu while the player is at a table.
  ui.GoToMainMenu();
  EXPECT_TRUE(table->IsActive() && ui.exitPanel->IsActive());
  EXPECT_FALSE(ui.setting->IsActive() || ui.mainMenu->IsActive());
  PressBack();
  // A player at a table may open other pages by tapping an advert. When they go back from these pages, they must see
  // the table again, and can't open other pages from there.
  ui.AllowOnePage();
  ui.OpenPanel(ui.setting);
  Object& more = Panels::Page("main/inbox");
  ui.OpenPanel(more);
  EXPECT_TRUE(more.IsActive());
  PressBack();
  PressBack();
  EXPECT_TRUE(table->IsActive());
  ui.OpenPanel(ui.setting);
  EXPECT_TRUE(table->IsActive() && !ui.setting->IsActive());
  // The button "Home" also leads the player back to their table, however many pages are open over it.
  ui.AllowOnePage();
  ui.OpenPanel(ui.setting);
  ui.OpenPanel(more);
  ui.GoHome();
  EXPECT_TRUE(ui.IsHeld() && !ui.setting->IsActive() && !more.IsActive());
  ui.AllowOnePage();
  ui.OpenPanel(ui.setting);
  ui.OpenPopup(more);  // opens the page `more` as a popup over the settings
  ui.GoHome();
  EXPECT_TRUE(ui.IsHeld() && table->IsActive() && !ui.setting->IsActive() && !more.IsActive());
  // An advert can also open a popup over the table. When the player closes the popup, they are at the table again.
  ui.AllowOnePage();
  ui.OpenPopup(ui.exitPanel);
  PressBack();
  Run(0.1);
  EXPECT_TRUE(ui.IsHeld());
  ui.Leave();
  EXPECT_TRUE(ui.mainMenu->IsActive() && !table->IsActive());
  ui.OpenPanel(ui.setting);
  EXPECT_TRUE(ui.setting->IsActive());
}

TEST_F(PanelsTest, TheLastScreenThatClosesLeavesTheMenu) {
  UIManager& ui = Ui();
  ui.OpenPanel(ui.gameMode);
  ui.gameMode->SetActive(false);  // closes this page directly, without telling the manager of the open panels
  EXPECT_FALSE(ui.IsMenuOpen());
  ui.OpenPanel(ui.setting);
  ui.ClosePanel(ui.setting);
  EXPECT_TRUE(ui.mainMenu->IsShown());
}

TEST_F(PanelsTest, AScreenThatClosesBelowAQuestionLeavesWhatLayBelowIt) {
  UIManager& ui = Ui();
  ui.OpenPanel(ui.gameMode);
  ui.OpenPanel(ui.setting);
  ui.OpenPopup(ui.exitPanel);
  ui.ClosePanel(ui.setting);
  EXPECT_TRUE(ui.gameMode->IsActive() && ui.exitPanel->IsActive());
  // If a panel is closed while another panel covers it, the other one stays open. The back key then leads to the page
  // before the closed panel.
  ui.OpenPanel(ui.setting);
  ui.ClosePanel(ui.gameMode);
  EXPECT_TRUE(ui.setting->IsActive());
  EXPECT_FALSE(ui.mainMenu->IsActive());
  PressBack();
  EXPECT_TRUE(ui.mainMenu->IsActive());
}

TEST_F(PanelsTest, NobodyWritesBelowAQuestion) {
  InputField& field = Ui().mainMenu->Add<InputField>();
  field.Focus();
  PopupManager::Ask({.fa = "یک", .en = "one"}, [] {});
  input.Add({.kind = RawInput::Kind::Text, .text = "x"});
  Run(0.1);
  EXPECT_EQ(field.Text(), "");
}

TEST_F(PanelsTest, WhoeverGoesBackFromAQuestionSaysNo) {
  PopupManager& popups = *PopupManager::instance;
  std::vector<bool> answers;
  for (const auto form : {PopupManager::type::Question, PopupManager::type::Msg}) {
    popups.CreatePopup({.fa = "یک", .en = "one"}, form, [&](bool answer) {
      answers.push_back(answer);
      popups.ClosePopup();
    });
    PressBack();
  }
  EXPECT_EQ(answers, (std::vector{false, true}));
  EXPECT_TRUE(Ui().mainMenu->IsShown());
  EXPECT_FALSE(popups.popUp->GetObject().IsActive() || popups.purchase->GetObject().IsActive());
}

TEST_F(PanelsTest, ImpatientTapsDontReachAWindowThatNobodyHasSeen) {
  const Ref<Object> window = Ui().exitPanel;
  const Ref<Button> key = window->Get("stay").Get<Button>();
  int answered = 0;
  const auto open = [&] { Ui().ShowOver(window); };
  key->tap.Add([&] {
    ++answered;
    open();
  });
  open();
  Run(0.1);
  const auto touch = [&](RawInput::Kind kind) {
    input.Add({.kind = kind, .position = key->GetObject().WorldRect().Center()});
  };
  const auto tapAfter = [&](double pause) {
    Run(pause);
    touch(RawInput::Kind::PointerDown);
    Run(0.05);
    touch(RawInput::Kind::PointerUp);
    Run(0.05);
  };
  tapAfter(0);
  EXPECT_EQ(answered, 1);
  for (int i = 0; i < 2; ++i) tapAfter(0.1);
  EXPECT_EQ(answered, 1);
  tapAfter(0.6);  // after 0.6 s the player has seen the next question, so the tap answers it
  EXPECT_EQ(answered, 2);
  tapAfter(0.35);
  EXPECT_EQ(answered, 2);
  for (int i = 0; i < 5; ++i) tapAfter(0.1);
  EXPECT_EQ(answered, 3) << "nobody is shut out for long";
  input.Add({.kind = RawInput::Kind::KeyDown, .text = "Tab"});
  tapAfter(0);
  EXPECT_EQ(answered, 4) << "the player's finger has left the place";
  // A question opens while the player's finger is already on the screen. Lifting the finger must not answer it.
  Run(1);
  touch(RawInput::Kind::PointerDown);
  Run(0.05);
  open();
  touch(RawInput::Kind::PointerUp);
  Run(0.05);
  EXPECT_EQ(answered, 4);
}

TEST_F(PanelsTest, HoweverSlowlySomebodyTapsAgainTheyAnswerNoQuestionUnread) {
  PopupManager& popups = *PopupManager::instance;
  const Words words{.fa = "یک", .en = "one"};
  int answered = 0;
  const std::function<void()> onYes = [&] { ++answered; };
  const auto tap = [&](Vec2 place) {
    Tap(place);
    Run(0.7);
  };
  const std::function<void()> asks[] = {
      [&] { popups.Ask(words, onYes); },
      [&] { popups.Ask(words, onYes, PopupManager::type::Danger); },
      [&] { popups.AskToBuy({.title = words, .price = {.coins = 5000}}, words, onYes); },
  };
  for (const auto& ask : asks) {
    const auto yes = [&] {
      const bool isPurchase = popups.purchase->GetObject().IsActive();
      const Object& question = isPurchase ? popups.purchase->GetObject() : popups.popUp->GetObject();
      for (const Button* key : question.AllBelow<Button>()) {
        if (key->GetObject().name == "yes" && key->IsShown()) return key->GetObject().WorldRect().Center();
      }
      return Vec2();
    };
    input.Add({.kind = RawInput::Kind::PointerMove, .position = {0, 600}});
    Run(0.05);
    ask();
    Run(0.7);
    answered = 0;
    const Vec2 first = yes();
    tap(first);
    EXPECT_EQ(answered, 1);
    ask();
    Run(0.7);
    tap(first);
    EXPECT_EQ(answered, 1);
    tap(yes());
    EXPECT_EQ(answered, 2);
  }
}

// A question that closes without an answer counts as answered with no. Otherwise the code that has asked it would wait
// for ever.
TEST_F(PanelsTest, AQuestionThatLeavesTheScreenIsAnsweredWithNo) {
  PopupManager& popups = *PopupManager::instance;
  std::vector<std::pair<int, bool>> answers;
  const auto ask = [&](int number) {
    popups.CreatePopup({.fa = "یک", .en = "one"}, PopupManager::type::Question, [&, number](bool answer) {
      answers.emplace_back(number, answer);
      popups.ClosePopup();
    });
  };
  ask(1);
  ask(2);
  EXPECT_TRUE(popups.popUp->GetObject().IsShown());
  Ui().GoToMainMenu();
  Run(0.1);
  EXPECT_EQ(answers, (std::vector<std::pair<int, bool>>{{1, false}, {2, false}}));
}

TEST_F(PanelsTest, TheQuestionThatAKeyAnswersLiesOnTop) {
  PopupManager& popups = *PopupManager::instance;
  const Words words{.fa = "یک", .en = "one"};
  popups.AskToBuy({.title = words}, words, [] {});
  popups.Ask(words, [] {});
  Run(0.1);
  EXPECT_TRUE(input.CanBeTapped(popups.popUp->GetObject().Get("panel/questionKeys/yes")));
}

TEST_F(PanelsTest, ALaterToastTakesThePlaceOfTheTextButNotOfTheTime) {
  UIManager& ui = Ui();
  ui.OpenErrorPanel({.fa = "یکم", .en = "first"});
  Run(2);
  ui.OpenErrorPanel({.fa = "دوم", .en = "second"});
  EXPECT_EQ(ui.errorText->en, "second");
  EXPECT_TRUE(ui.errorPanel->GetObject().IsShown());
  Run(1.2);
  EXPECT_FALSE(ui.errorPanel->GetObject().IsShown());
}

TEST_F(PanelsTest, ALongToastStaysLonger) {
  UIManager& ui = Ui();
  const std::string sixtyLetters =
      "درخواست قبلی شما انجام نشد و هزینه‌اش به شما برگردانده شده!!";
  for (const auto& [persian, seconds] : {std::pair(sixtyLetters, 5.45), std::pair(std::string("یکم"), 2.9)}) {
    ui.OpenErrorPanel({.fa = persian, .en = sixtyLetters});
    Run(seconds - 0.1);
    EXPECT_TRUE(ui.errorPanel->GetObject().IsShown()) << persian;
    Run(0.2);
    EXPECT_FALSE(ui.errorPanel->GetObject().IsShown()) << persian;
  }
}

TEST_F(PanelsTest, AnAnswerMayAskTheNextQuestion) {
  PopupManager& popups = *PopupManager::instance;
  using Type = PopupManager::type;
  std::vector<bool> answers;
  popups.OnSubmit(true);  // answering a question has no effect while no question is open
  popups.CreatePopup({.fa = "یک", .en = "one"}, Type::Question, [&](bool first) {
    answers.push_back(first);
    popups.CreatePopup({.fa = "دو", .en = "two"}, Type::Msg, [&](bool second) {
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

// Lists the templates of all pages and popups of the game.
std::vector<std::string> AllPages() {
  const std::filesystem::path folder = Application::AssetsFolder() + "/templates";
  std::vector<std::string> pages;
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
    const std::string text = file.is_regular_file() ? ReadFile(file.path()).value() : "";
    const std::string root = text.substr(0, text.find('>', text.starts_with("<!--") ? text.find("-->") + 3 : 0));
    if (root.find(" style=\"page") == std::string::npos && root.find(" style=\"popup") == std::string::npos) continue;
    pages.push_back(std::filesystem::relative(file.path(), folder).replace_extension());
  }
  return pages;
}

TEST_F(PanelsTest, NoWordsOrPicturesLieOverAKey) {
  const std::vector<std::string> pages = AllPages();
  ASSERT_GT(pages.size(), 50);
  DrawOrder order;
  for (const std::string& name : pages) {
    Object& page = Panels::Page(name);
    page.SetActive(true);
    Run(0.4);
    order.Collect(world);
    for (const Button* button : page.AllBelow<Button>()) {
      const Object& key = button->GetObject();
      const Rect rect = key.WorldRect();
      // Whether this is the invisible button that fills the screen behind a popup; a tap on it closes the popup.
      const bool isGround = rect.height > 900;
      if (!key.IsShown() || isGround) continue;
      for (const float part : {0.2f, 0.5f, 0.8f}) {
        const Graphic* top = order.At(rect.Corner() + rect.Size() * Vec2(part, 0.5f));
        if (!dynamic_cast<const Text*>(top) && !dynamic_cast<const Image*>(top)) continue;
        EXPECT_TRUE(top->GetObject().FindAbove<Button>()) << top->GetObject().Path() << " lies over " << key.Path();
      }
    }
    page.SetActive(false);
  }
}

}  // namespace
}  // namespace veloria
