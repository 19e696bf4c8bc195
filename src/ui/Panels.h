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
// opens; a page that Panels::Page builds does so without it. Some have a place of their own, by which the rest of the
// game reaches them.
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
  int place = -1;  // any free one

  static void Describe(Type& type);
};

// A component of a panel or popup that has its own answer to the back key: a question says no, a table asks whether to
// leave. Without one the panel simply closes.
class BackListener {
 public:
  virtual ~BackListener() = default;
  virtual void OnBack() = 0;
};

// A component within a panel that may have something open of its own, which the back key closes before the panel.
class BackStep {
 public:
  virtual ~BackStep() = default;
  // Closes one thing; false when nothing is open.
  virtual bool StepBack() = 0;
};

// What lies over what, as part of UIManager: full-screen panels, each in the place of the one before it, and popups
// over them. Closing the topmost shows again what lay below.
class Panels {
 public:
  // By place. A place that no panel of the scene has taken is empty.
  std::vector<Ref<Object>> panels;

  // The screens.
  Ref<Object> mainMenu;
  Ref<Object> table;
  Ref<Object> gameMode;  // the offline maps
  Ref<Object> shop;
  Ref<Object> setting;
  Ref<Object> inGameSetting;
  Ref<Object> exitPanel;
  Ref<Object> clanPanel;
  Ref<Object> mainMenuParticle;  // hidden while a popup is open

  // The ground of a map, over that of the menus.
  Ref<Object> bg;
  Ref<Box> bgLight;
  Ref<Image> bgPattern;

  // Covers everything while a server is asked. Its texts may be written by whoever shows it.
  Ref<Object> loadingPanel;
  Ref<Translation> loadingPanelText;

  Ref<Animation> swapPanel;  // covers everything while one page takes the place of another
  Ref<Object> cover;         // lies over everything for a while, with the back key for itself
  Ref<Object> waitPage;      // built when it is first shown

  // A page that is a template of its own, built when it is first asked for. The group says what it lies above: all
  // pages share one, notices lie over them, and gifts over popups and the ends of games too.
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

  // Shows where the player sits down: a table, a waiting room, a room to talk in. A table that is hidden loses its
  // moves, so OpenPanel opens no other page until he leaves. Windows may lie over it.
  void Sit(Ref<Object> place);
  // The way out, to the main menu.
  void Leave();
  bool IsSitting() const;
  // Whether a game lies before him, his own or one that he watches.
  bool IsAtTable() const { return table && table->IsShown(); }
  // Whether OpenPanel refuses pages now.
  bool IsHeld() const { return IsSitting() && !looksAway_; }
  // What is asked for now may hide the place for a while. Closing it leads back.
  void LookAway() { looksAway_ = true; }

  // For buttons: opens a closed popup and closes an open one.
  void OpenPopup(Ref<Object> popup);
  void ClosePopup(Ref<Object> popup);
  // Lays a panel over the present one and its popups, without a sound. Taps that were meant for those don't reach it.
  void ShowOver(Ref<Object> panel);
  // What a panel's own back button does: the topmost panel answers or closes.
  void GoBack();
  // What the back key does: one thing closes at a time.
  void StepBack();
  // Whether what is shown just now was left for another screen, and is to be as it was.
  bool IsGoingBack() const { return isGoingBack_; }
  // What was opened last and is still open.
  Ref<Object> Topmost();
  // The main menu is open, and nothing lies over it or is on its way. What opens by itself asks ui/WindowTurn.h.
  bool IsMenuOpen();
  // Whether a table is on its way, which covers everything.
  bool IsOnHisWay() const { return waitPage && waitPage->IsShown(); }
  void ShowLoading(bool isShown) { loadingPanel->SetActive(isShown); }
  bool IsLoading() const { return loadingPanel && loadingPanel->IsActive(); }

  // What lies below the table while that is shown: the pattern of its map, in the light of the map's colour. Without a
  // pattern it is the ground of the menus, which comes back with the main menu by itself.
  void SetMapBackground(Picture mapSprite = {}, Color mapColor = {});

  // Begins to change the page, with its sound; the screen is covered half a second later.
  void ChangePage();
  bool IsChangingPage() const;

  static void Describe(Type& type);

 protected:
  void CollectPanels(Object& scene);
  // Once a frame: whoever has only seen a window, or nothing at all, is held again.
  void LookBack();

 private:
  struct Opened {
    Ref<Object> panel;
    bool isPopup = false;
  };
  void Close(const Ref<Object>& panel);
  void ShowParticles();
  void ShowGround();

  std::vector<Opened> opened_;  // the topmost last
  Ref<Object> place_;           // where the player sits
  bool looksAway_ = false;
  bool isGoingBack_ = false;
  bool hasMapGround_ = false;
  std::map<std::string, Ref<Object>> pages_;
};

}  // namespace veloria
