#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

class Box;
class Image;
class Translation;

// Marks a full-screen panel or a popup that closes when another panel opens. Some have a place of their own, by which
// the rest of the game reaches them.
class Panel : public Component {
 public:
  enum Place { Start = 0, Win = 4, Lose = 5, Friends = 9, TutorialStart = 13, AvatarAuction = 19, Persistent = 24 };
  int place = -1;  // any free one

  static void Describe(Type& type);
};

// Shows one full-screen panel at a time, opens and closes popups, and follows the back key.
class PanelHub {
 public:
  // By place. A place that no panel of the scene has taken is empty.
  std::vector<Ref<Object>> panels;
  // What was opened last; empty after a popup was closed. The back key goes by it.
  Ref<Object> activePanel;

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

  // The ground of a map, over that of the menus. GameManager::SetMapBackground changes it.
  Ref<Object> bg;
  Ref<Box> bgLight;
  Ref<Image> bgPattern;

  // Covers everything while a server is asked. Its texts may be written by whoever shows it.
  Ref<Object> loadingPanel;
  Ref<Translation> loadingPanelText;

  void UIInit();
  void OpenPanel(Ref<Object> panel);
  void ClosePanel(Ref<Object> panel);
  void GoToMainMenu() { OpenPanel(mainMenu); }
  // Opens a closed popup and closes an open one.
  void OpenPopup(Ref<Object> popup);
  void ShowLoading(bool isShown) { loadingPanel->SetActive(isShown); }

  static void Describe(Type& type);

 protected:
  void CollectPanels(Object& scene);
  void GoBack();
};

}  // namespace veloria
