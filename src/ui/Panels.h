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

// Marks a full-screen panel or a popup that is in the main scene from its start, so that it closes when another panel
// opens. Pages that Panels::Page builds need no such mark. Some panels have a place of their own, by which the rest of
// the game reaches them.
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
  int place = -1;  // one of these places; -1 takes any free one

  static void Describe(Type& type);
};

// A component of a panel or popup that has its own answer to the back key: a question answers no, a table asks whether
// to leave. Panels without such a component simply close.
class BackListener {
 public:
  virtual ~BackListener() = default;
  virtual void OnBack() = 0;
};

// A component within a panel that may have opened something of its own, which the back key closes before the panel.
class BackStep {
 public:
  virtual ~BackStep() = default;
  // Closes one thing that this part of the panel has opened; false when nothing is open.
  virtual bool StepBack() = 0;
};

// Which panels lie over which others, as part of UIManager: full-screen panels, each in the place of the one before it,
// and popups over them. When the topmost closes, what lay below is shown again.
class Panels {
 public:
  // The panels of the scene that have a fixed place, by the number of that place; null for places without a panel.
  std::vector<Ref<Object>> panels;

  // The full-screen panels of the main scene: the menu, the table and others.
  Ref<Object> mainMenu;
  Ref<Object> table;
  Ref<Object> gameMode;  // the maps of offline games
  Ref<Object> shop;
  Ref<Object> setting;
  Ref<Object> inGameSetting;
  Ref<Object> exitPanel;
  Ref<Object> clanPanel;
  Ref<Object> mainMenuParticle;  // hidden while a popup is open

  // The background that belongs to a game's map, which lies over that of the menus.
  Ref<Object> bg;
  Ref<Box> bgLight;
  Ref<Image> bgPattern;

  // A cover over the whole screen while a server is asked. Whoever shows it may write its texts.
  Ref<Object> loadingPanel;
  Ref<Translation> loadingPanelText;

  Ref<Animation> swapPanel;  // covers everything while one page takes the place of another
  Ref<Object> cover;         // lies over everything for a while, and takes the back key for itself
  Ref<Object> waitPage;      // built when it is first shown

  // A page that is a template of its own, built when it is first asked for. The group decides what the page lies above:
  // all pages share one group; notices lie over pages, and gifts also over popups and the ends of games.
  static Object& Page(const std::string& templateName, const std::string& group = "pages");
  template <typename T>
  static T& Page(const std::string& templateName, const std::string& group = "pages") {
    return Page(templateName, group).Get<T>();
  }

  void UIInit();
  void OpenPanel(Ref<Object> panel);
  void ClosePanel(Ref<Object> panel);
  void GoToMainMenu() { OpenPanel(mainMenu); }
  // What the button "Home" does: whoever came here from their table goes back to it.
  void GoHome();

  // Shows the place where the player sits down: a table, a waiting room or a talk room. A hidden table would lose its
  // moves, so OpenPanel opens no other page until the player leaves. Windows may lie over the table.
  void Sit(Ref<Object> place);
  // Leads the player from their table, waiting room or talk room to the main menu.
  void Leave();
  bool IsSitting() const;
  // Whether the table is on the screen, with a game that the player plays or watches.
  bool IsAtTable() const { return table && table->IsShown(); }
  // Whether no other page can be opened now, since the player sits at a table or in a room.
  bool IsHeld() const { return IsSitting() && !looksAway_; }
  // Allows the player to open a page over their table, waiting room or talk room for a while. When that page closes,
  // the table or room is shown again.
  void LookAway() { looksAway_ = true; }

  // Opens a closed popup and closes an open one; for buttons.
  void OpenPopup(Ref<Object> popup);
  void ClosePopup(Ref<Object> popup);
  // Lays a panel over the present one and its popups, without a sound. Taps that were meant for those don't reach the
  // new panel.
  void ShowOver(Ref<Object> panel);
  // Does what a panel's own back button does: the topmost panel answers or closes.
  void GoBack();
  // Does what the back key does: closes one thing at a time.
  void StepBack();
  // Whether the screen that is being shown is one to which the player comes back, and which has to look as it did
  // before.
  bool IsGoingBack() const { return isGoingBack_; }
  // The panel that was opened last and is still open.
  Ref<Object> Topmost();
  // Whether the main menu is open, and nothing lies over it or is on its way. Windows that open by themselves ask
  // ui/WindowTurn.h instead.
  bool IsMenuOpen();
  // Whether the player is on their way to a table; the wait page covers everything then.
  bool IsOnHisWay() const { return waitPage && waitPage->IsShown(); }
  void ShowLoading(bool isShown) { loadingPanel->SetActive(isShown); }
  bool IsLoading() const { return loadingPanel && loadingPanel->IsActive(); }

  // Sets the ground below the table for as long as the table is shown: the pattern of the map, in the light of the
  // map's colour. Without a pattern it is the ground of the menus, which also comes back with the main menu.
  void SetMapBackground(Picture mapSprite = {}, Color mapColor = {});

  // Begins to change the page, with a sound; the screen is covered half a second later.
  void ChangePage();
  bool IsChangingPage() const;

  static void Describe(Type& type);

 protected:
  void CollectPanels(Object& scene);
  // Called once a frame: ends the effect of LookAway when the player has only seen a window, or nothing at all.
  void LookBack();

 private:
  struct Opened {
    Ref<Object> panel;
    bool isPopup = false;
  };
  void Close(const Ref<Object>& panel);
  void ShowParticles();
  void ShowGround();

  std::vector<Opened> opened_;  // the open panels, the topmost last
  Ref<Object> place_;           // where the player sits
  bool looksAway_ = false;
  bool isGoingBack_ = false;
  bool hasMapGround_ = false;
  std::map<std::string, Ref<Object>> pages_;
};

}  // namespace veloria
