#include "ui/Panels.h"

#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Box.h"
#include "engine/draw/Image.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"
#include "ui/widgets/BesideFinger.h"

namespace veloria {

VELORIA_COMPONENT(Panel)

void Panel::Describe(Type& type) { VELORIA_FIELDS(Panel, place); }

void Panels::Describe(Type& type) {
  VELORIA_FIELDS(Panels, mainMenu, bg, backgroundLight, backgroundPattern);
  VELORIA_OPTIONAL_FIELDS(Panels, table, gameMode, shop, setting, inGameSetting, exitPanel, clanPanel, mainMenuParticle,
                          loadingPanel, loadingPanelText, swapPanel);
  VELORIA_OPERATIONS(Panels, OpenPanel, ClosePanel, OpenPopup, GoBack, StepBack, GoToMainMenu, GoHome);
}

void Panels::CollectPanels(Object& scene) {
  panels.assign(Panel::Persistent + 1, {});
  for (Panel* panel : scene.AllBelow<Panel>()) {
    if (panel->place < 0) {
      panels.emplace_back(panel->GetObject());
    } else {
      panels.at(static_cast<std::size_t>(panel->place)) = panel->GetObject();
    }
  }
}

Object& Panels::Page(const std::string& templateName, const std::string& group) {
  UIManager& ui = *UIManager::instance;
  Ref<Object>& page = ui.pages_[templateName];
  if (!page) page = BuildPart(templateName, ui.GetObject().Get(group));
  return *page;
}

void Panels::UIInit() {
  for (const Ref<Object>& screen : {table, shop, gameMode}) {
    if (screen) screen->SetActive(false);
  }
  mainMenu->SetActive(true);
  opened_ = {{mainMenu}};
}

void Panels::Sit(Ref<Object> place) {
  place_ = place;
  OpenPanel(std::move(place));
}

void Panels::Leave() {
  place_ = {};
  // Ignores a tap that began before the page changed, because it was meant for a button of the old page.
  Input::Get().ForgetWindow();
  GoToMainMenu();
}

bool Panels::IsSitting() const { return place_ && place_->IsShown(); }

bool Panels::HasTable() const {
  return place_ && place_ == table && std::ranges::find(opened_, place_, &Opened::panel) != opened_.end();
}

void Panels::UpdateAllowedPage() {
  const bool isInPlace = place_ && Topmost() == place_;
  if (mayOpenPage_ && !IsLoading() && isInPlace) mayOpenPage_ = false;
  Input::Get().backLeadsAway = isInPlace;
}

void Panels::OpenPanel(Ref<Object> panel) {
  if (panel != place_ && IsHeld()) {
    // The player must stay at their table or in their room, so the page isn't opened, and a message tells them so. Only
    // a call that opens the main menu is ignored without a message, because it comes from an earlier page and not from
    // the player.
    if (panel != mainMenu) TellOfClosedSection();
    return;
  }
  mayOpenPage_ = false;
  for (const Opened& other : opened_) {
    if (other.panel && other.panel != panel) other.panel->SetActive(false);
  }
  const auto known = std::ranges::find(opened_, panel, &Opened::panel);
  if (panel == mainMenu) {
    SetMapBackground();
    opened_.clear();
  } else {
    opened_.erase(known, opened_.end());
  }
  for (std::size_t i = 0; i < panels.size(); ++i) {
    if (i != Panel::Persistent && panels[i] && panels[i] != panel) panels[i]->SetActive(false);
  }
  panel->SetActive(true);
  opened_.push_back({panel});
  ShowParticles();
  ShowGround();
}

void Panels::ClosePanel(Ref<Object> panel) { Close(panel); }

void Panels::OpenPopup(Ref<Object> popup) {
  if (popup->IsActive()) return ClosePopup(popup);
  if (popup == clanPanel) mainMenu->SetActive(false);
  ShowOver(popup);
  AudioManager::instance->PlayButtonClick();
}

void Panels::ClosePopup(Ref<Object> popup) {
  if (!popup->IsActive()) return;
  if (popup == clanPanel) mainMenu->SetActive(true);
  Close(popup);
  AudioManager::instance->PlayBackAudioEffect(AudioManager::instance->back);
}

void Panels::ShowOver(Ref<Object> panel) {
  Input::Get().ExpectNewTap();
  std::erase_if(opened_, [&](const Opened& other) { return other.panel == panel; });
  // Draws the opened page above all others. Otherwise pages would lie over each other in the order in which they were
  // built.
  if (std::ranges::any_of(pages_, [&](const auto& page) { return page.second == panel; })) panel->MoveLast();
  panel->SetActive(true);
  if (BesideFinger* keys = panel->FindBelow<BesideFinger>()) keys->Place();
  opened_.push_back({panel, true});
  ShowParticles();
}

// Closes a panel and shows the panels below it again. If it was a full-screen panel, these are the previous full-screen
// panel and the popups over that one. If it was a popup, nothing has to be shown again, because popups hide nothing.
void Panels::Close(const Ref<Object>& panel) {
  // Finds out whether the panel is on top before the list of open panels is searched, because `Topmost` also removes
  // panels from this list that have closed by themselves.
  const bool wasOnTop = Topmost() == panel;
  // Finds the full-screen panel that is visible now, and the number of popups over it. If this panel closes, these
  // popups stay open.
  const auto screen = std::ranges::find(opened_.rbegin(), opened_.rend(), false, &Opened::isPopup);
  const auto popups = screen - opened_.rbegin();
  const bool wasSeen = screen != opened_.rend() && screen->panel == panel;
  std::erase_if(opened_, [&](const Opened& other) { return other.panel == panel; });
  panel->SetActive(false);
  if (wasSeen) {
    // Opens the main menu if no other full-screen panel is open, because a panel that has closed by itself may have
    // closed the menu, too.
    if (std::ranges::all_of(opened_, &Opened::isPopup)) opened_.insert(opened_.begin(), {mainMenu});
    isGoingBack_ = true;
    for (auto below = opened_.rbegin() + popups; below != opened_.rend(); ++below) {
      if (below->panel) below->panel->SetActive(true);
      if (!below->isPopup) break;
    }
    isGoingBack_ = false;
  }
  if (wasOnTop) Input::Get().ForgetWindow();
  ShowParticles();
  ShowGround();
}

void Panels::ShowParticles() {
  if (mainMenuParticle) mainMenuParticle->SetActive(opened_.empty() || !opened_.back().isPopup);
}

Ref<Object> Panels::Topmost() {
  // Removes panels from the list of open ones that have closed by themselves.
  while (!opened_.empty() && !(opened_.back().panel && opened_.back().panel->IsActive())) opened_.pop_back();
  return opened_.empty() ? Ref<Object>() : opened_.back().panel;
}

bool Panels::IsMenuOpen() {
  const Ref<Object> top = Topmost();
  return mainMenu->IsShown() && (!top || top == mainMenu) && !IsLoading() && !cover && !IsOnTheWay();
}

void Panels::GoBack() {
  const Ref<Object> top = cover ? cover : Topmost();
  BackListener* listener = top ? top->Find<BackListener>() : nullptr;
  if (listener) {
    listener->OnBack();
  } else if (!top || top == mainMenu) {
    OpenPopup(exitPanel);
  } else if (opened_.back().isPopup) {
    ClosePopup(top);
  } else if (opened_.size() > 1) {
    Close(top);
    if (Topmost() == mainMenu) SetMapBackground();
    AudioManager::instance->PlayBackAudioEffect(AudioManager::instance->back);
  } else {
    GoToMainMenu();
  }
}

void Panels::GoHome() {
  const Ref<Object> page = Topmost();
  const auto place = std::ranges::find(opened_, place_, &Opened::panel);
  if (!place_ || place == opened_.end() || page == place_) return GoToMainMenu();
  // Closes all pages between the player's table and the page on which they have pressed "Home". If this page was opened
  // over another one, that one may still be visible, so it must be closed, too.
  std::for_each(place + 1, opened_.end() - 1, [](const Opened& between) {
    if (between.panel) between.panel->SetActive(false);
  });
  opened_.erase(place + 1, opened_.end() - 1);
  // Marks the page as a full-screen panel, so that `Close` shows the player's table again.
  opened_.back().isPopup = false;
  Close(page);
}

void Panels::StepBack() {
  // Passes the back key to the page that is shown while the player waits for a table, because it covers everything
  // except a video advert.
  if (!cover && IsOnTheWay() && waitPage->Get<BackStep>().StepBack()) return;
  const Ref<Object> top = cover ? cover : Topmost();
  const std::vector<BackStep*> steps = top ? top->AllBelow<BackStep>() : std::vector<BackStep*>();
  // The back key first closes something that a part of this panel has opened, such as a menu. The last part in the list
  // is asked first, because it is drawn on top. If nothing is open there, the panel itself closes.
  if (std::none_of(steps.rbegin(), steps.rend(), [](BackStep* step) { return step->StepBack(); })) GoBack();
  // Plays the sound for going back, unless the panel that closes or opens has just played its own sound.
  AudioManager::instance->PlayBackAudioEffect(AudioManager::instance->back);
}

void Panels::SetMapBackground(Picture mapSprite, Color mapColor) {
  hasMapGround_ = static_cast<bool>(mapSprite);
  ShowGround();
  if (!mapSprite) return;  // without a picture that belongs to a game, the background of the menus is visible
  backgroundPattern->picture = std::move(mapSprite);
  backgroundLight->color = mapColor;
}

// Shows the background picture that belongs to the map only while the player is at a table or waits there for others.
// On other pages it would cover things such as the player's city.
void Panels::ShowGround() { bg->SetActive(hasMapGround_ && (IsAtTable() || IsSitting())); }

void Panels::ChangePage() {
  swapPanel->Play();
  PlaySound(AudioManager::instance->startGame);
}

bool Panels::IsChangingPage() const { return swapPanel && swapPanel->GetObject().IsShown(); }

}  // namespace veloria
