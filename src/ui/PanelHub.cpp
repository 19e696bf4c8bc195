/*
 * Keeps track of which panels are open through two shared members: `panels`, which `CollectPanels`
 * fills from the scene, and `activePanel`, which `OpenPanel` and `OpenPopup` set. `GoBack` reads
 * both to choose what the back key does, so `CollectPanels` has to run before it. Otherwise
 * `panels.at` throws.
 */
#include "ui/PanelHub.h"

#include "app/GameManager.h"
#include "engine/draw/Box.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(Panel)

void Panel::Describe(Type& type) { type.Field("place", &Panel::place); }

void PanelHub::Describe(Type& type) {
  type.Field("mainMenu", &PanelHub::mainMenu);
  type.OptionalField("table", &PanelHub::table);
  type.OptionalField("gameMode", &PanelHub::gameMode);
  type.OptionalField("shop", &PanelHub::shop);
  type.OptionalField("setting", &PanelHub::setting);
  type.OptionalField("inGameSetting", &PanelHub::inGameSetting);
  type.OptionalField("exitPanel", &PanelHub::exitPanel);
  type.OptionalField("clanPanel", &PanelHub::clanPanel);
  type.OptionalField("mainMenuParticle", &PanelHub::mainMenuParticle);
  type.Field("bg", &PanelHub::bg);
  type.Field("bgLight", &PanelHub::bgLight);
  type.Field("bgPattern", &PanelHub::bgPattern);
  type.OptionalField("loadingPanel", &PanelHub::loadingPanel);
  type.OptionalField("loadingPanelText", &PanelHub::loadingPanelText);
  type.Operation("OpenPanel", &PanelHub::OpenPanel);
  type.Operation("ClosePanel", &PanelHub::ClosePanel);
  type.Operation("OpenPopup", &PanelHub::OpenPopup);
  type.Operation("GoToMainMenu", &PanelHub::GoToMainMenu);
}

void PanelHub::CollectPanels(Object& scene) {
  // Makes 25 empty slots, 0 to 24, so a panel with place 4 is found at `panels[4]`. Panels with a
  // negative place follow from index 25. If two panels share a place, the later one replaces the
  // earlier.
  panels.assign(Panel::Persistent + 1, {});
  for (Panel* panel : scene.AllBelow<Panel>()) {
    if (panel->place < 0) {
      panels.emplace_back(panel->GetObject());
    } else {
      panels.at(static_cast<std::size_t>(panel->place)) = panel->GetObject();
    }
  }
}

void PanelHub::UIInit() {
  mainMenu->SetActive(true);
  for (const Ref<Object>& screen : {table, shop, gameMode}) {
    if (screen) screen->SetActive(false);
  }
}

void PanelHub::OpenPanel(Ref<Object> panel) {
  if (panel == mainMenu) GameManager::instance->SetMapBackground();
  for (std::size_t i = 0; i < panels.size(); ++i) {
    // Skips the panel being opened, so that it isn't switched off and on again if it is already
    // visible.
    if (i != Panel::Persistent && panels[i] && panels[i] != panel) panels[i]->SetActive(false);
  }
  panel->SetActive(true);
  activePanel = panel;
}

void PanelHub::ClosePanel(Ref<Object> panel) { panel->SetActive(false); }

void PanelHub::OpenPopup(Ref<Object> popup) {
  AudioManager& audio = *AudioManager::instance;
  // Read before anything changes, because every later step depends on whether the popup was
  // closed.
  const bool opens = !popup->IsActive();
  if (popup == clanPanel) mainMenu->SetActive(!opens);
  popup->SetActive(opens);
  if (mainMenuParticle) mainMenuParticle->SetActive(!opens);
  activePanel = opens ? popup : nullptr;
  audio.PlayBackAudioEffect(opens ? audio.buttonClick : audio.back);
}

void PanelHub::GoBack() {
  // Tested before the table, so a result leads to the menu even while the table is shown. An empty
  // `activePanel` must not match an empty slot.
  const bool showsResult =
      activePanel && (activePanel == panels.at(Panel::Win) || activePanel == panels.at(Panel::Lose));
  if (showsResult) {
    OpenPanel(mainMenu);
    GameManager::instance->SkipPanel();
  } else if (table && table->IsShown()) {
    OpenPopup(inGameSetting);
  } else if (activePanel && activePanel != mainMenu) {
    OpenPanel(mainMenu);
  } else {
    OpenPopup(exitPanel);
  }
}

}  // namespace veloria
