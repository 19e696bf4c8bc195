#include "ui/UIManager.h"

#include "app/StartSteps.h"
#include "engine/input/Input.h"

namespace veloria {

VELORIA_COMPONENT(UIManager)

namespace {

const bool isPlugged[] = {
    StartSteps::Plug("UIManager.Init", [] { UIManager::instance->Init(); }),
    StartSteps::Plug("UIManager.SetProfileData", [] { UIManager::instance->SetProfileData(true); }),
    StartSteps::Plug("UIManager.SetOnlinePlayersObjectInOnlineMenu",
                     [] { UIManager::instance->SetOnlinePlayersObjectInOnlineMenu(); }),
    StartSteps::Plug("UIManager.CheckForCityShortcut", [] { UIManager::instance->CheckForCityShortcut(); }),
};

}  // namespace

void UIManager::Describe(Type& type) {
  PanelHub::Describe(type);
  Toast::Describe(type);
  MenuCounters::Describe(type);
  ProfilePanel::Describe(type);
  MenuWidgets::Describe(type);
  OfflineMaps::Describe(type);
  TableHud::Describe(type);
  HokmTableView::Describe(type);
  RewardPanels::Describe(type);
  type.Operation("ExitApp", &UIManager::ExitApp);
}

void UIManager::Awake() {
  instance = this;
  CollectPanels(GetObject());
}

void UIManager::Init() {
  ShowCoin();
  SetTicket();
  SetLevel();
  SetLucky();
  ShowVersion();
  SetPublisherOptions();
  UIInit();
  ActiveLeaderboard();
  CkeckMaxResources();
  SetTicketDonate();
  SetTicketBlock();
  activePanel = panels.at(Panel::Start);
}

void UIManager::Update() {
  if (Input::Get().WasBackPressed() && !IsChangingPage()) GoBack();
}

}  // namespace veloria
