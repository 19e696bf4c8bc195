#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Animation;
class Box;
class Image;
class Translation;

// Marks an object of the main scene as a full-screen panel or a popup, so that it closes when another panel opens.
// Pages that `Panels::Page` builds later don't need this mark. Some panels have a fixed number, by which other code
// finds them.
class Panel : public Component {
 public:
  enum Place {
    Start = 0,
    Win = 4,
    Lose = 5,
    Watched = 6,
    Friends = 9,
    TutorialStart = 13,
    AvatarAuction = 19,
    Persistent = 24
  };
  // The fixed number by which other code finds this panel, a value of the enum `Place`; -1 if it has none.
  int place = -1;

  static void Describe(Type& type);
};

// A component of a panel or popup that handles the back key itself: a question answers no, and a table asks whether to
// leave. Panels without such a component simply close.
class BackListener {
 public:
  virtual ~BackListener() = default;
  virtual void OnBack() = 0;
};

// A component for a part of a panel that can open something of its own, such as a menu. The back key closes that before
// the panel.
class BackStep {
 public:
  virtual ~BackStep() = default;
  // Closes one thing that this part of the panel has opened. Gives false if nothing is open.
  virtual bool StepBack() = 0;
};

// Manages the open panels, as a part of `UIManager`: full-screen panels, each of which replaces the previous one, and
// popups over them. When the topmost panel closes, what lay below it is shown again.
class Panels {
 public:
  // The panels that have a fixed number, in the order of their numbers. Null for numbers that no panel has.
  std::vector<Ref<Object>> panels;

  // The full-screen panels of the main scene: the menu, the table and others.
  Ref<Object> mainMenu;
  Ref<Object> table;
  Ref<Object> gameMode;  // the panel in which the player chooses a table for an offline game
  Ref<Object> shop;
  Ref<Object> setting;
  Ref<Object> inGameSetting;
  Ref<Object> exitPanel;
  Ref<Object> clanPanel;
  Ref<Object> mainMenuParticle;  // the particles in the main menu, hidden while a popup is open

  // The background picture that belongs to the game being played. It is drawn over the background of the menus.
  Ref<Object> bg;
  Ref<Box> backgroundLight;
  Ref<Image> backgroundPattern;

  // A cover over the whole screen, with a text. It is shown while the game waits for a server's answer.
  Ref<Object> loadingPanel;
  Ref<Translation> loadingPanelText;

  Ref<Animation> swapPanel;  // the animation that covers the screen while one page replaces another
  // An object that covers the whole screen, such as a video advert; while it is shown, it gets the back key.
  Ref<Object> cover;
  // The page that is shown while the player waits to enter a table; built when it is first shown.
  Ref<Object> waitPage;

  // Builds a page from a template when it is first needed. The group decides what is drawn above what: notices lie over
  // ordinary pages, and gifts also over popups and over the results of games.
  static Object& Page(const std::string& templateName, const std::string& group = "pages");
  template <typename T>
  static T& Page(const std::string& templateName, const std::string& group = "pages") {
    return Page(templateName, group).Get<T>();
  }

  void UIInit();
  void OpenPanel(Ref<Object> panel);
  void ClosePanel(Ref<Object> panel);
  void GoToMainMenu() { OpenPanel(mainMenu); }
  // Handles the button "Home". It leads to the main menu, but a player who has opened the page while sitting at a table
  // goes back to the table.
  void GoHome();

  // Shows the table, waiting room or talk room that the player has entered. The player must see every move there, so
  // `OpenPanel` opens no other page until they leave. Popups may still open over the table.
  void Sit(Ref<Object> place);
  // Leads the player from their table, waiting room or talk room to the main menu.
  void Leave();
  bool IsSitting() const;
  // Whether the table is visible, with a game that the player plays or watches.
  bool IsAtTable() const { return table && table->IsShown(); }
  // Whether the player has come to a table and not left it yet, even if another page covers the table.
  bool HasTable() const;
  // Whether other pages can't be opened now, because the player sits at a table or in a room.
  bool IsHeld() const { return IsSitting() && !mayOpenPage_; }
  // Allows the player to open one other page while they sit at a table, in a waiting room or in a talk room. When that
  // page closes, the table or room is shown again.
  void AllowOnePage() { mayOpenPage_ = true; }

  // Opens a popup if it is closed, and closes it if it is open. Called by buttons.
  void OpenPopup(Ref<Object> popup);
  void ClosePopup(Ref<Object> popup);
  // Shows a panel over all open panels and popups, without a sound. A tap that began before the panel opened doesn't
  // press its buttons.
  void ShowOver(Ref<Object> panel);
  // Does the same as the back button of the topmost panel: the panel handles it, or closes.
  void GoBack();
  // Handles the back key, which closes one thing at a time.
  void StepBack();
  // Whether a panel is being shown again because the panel over it has closed. Such a panel must look as the player
  // left it.
  bool IsGoingBack() const { return isGoingBack_; }
  // The panel that was opened last and is still open.
  Ref<Object> Topmost();
  // Whether the main menu is open, with nothing above it and no other page about to open. Windows that open by
  // themselves use ui/WindowTurn.h instead.
  bool IsMenuOpen();
  // Whether the player is waiting to enter a table. The wait page covers the whole screen then.
  bool IsOnTheWay() const { return waitPage && waitPage->IsShown(); }
  void ShowLoading(bool isShown) { loadingPanel->SetActive(isShown); }
  bool IsLoading() const { return loadingPanel && loadingPanel->IsActive(); }

  // Sets the background of the table: the pattern that belongs to the game, in the game's colour. Without a pattern the
  // table has the background of the menus. When the player returns to the main menu, that background comes back, too.
  void SetMapBackground(Picture mapSprite = {}, Color mapColor = {});

  // Starts the animation that covers the screen while one page replaces another, and plays its sound. The screen is
  // fully covered after half a second.
  void ChangePage();
  bool IsChangingPage() const;

  static void Describe(Type& type);

 protected:
  void CollectPanels(Object& scene);
  // Called once a frame. Withdraws the permission that `AllowOnePage` has given, to open another page while sitting at
  // a table, if the table is on top again.
  void UpdateAllowedPage();

 private:
  struct Opened {
    Ref<Object> panel;
    bool isPopup = false;
  };
  void Close(const Ref<Object>& panel);
  void ShowParticles();
  void ShowGround();

  std::vector<Opened> opened_;  // the open panels, with the topmost one at the end
  Ref<Object> place_;           // the table, waiting room or talk room that the player has entered
  bool mayOpenPage_ = false;
  bool isGoingBack_ = false;
  bool hasMapGround_ = false;
  std::map<std::string, Ref<Object>> pages_;
};

}  // namespace veloria
