#include "ui/UIManager.h"

#include "app/StartSteps.h"
#include "engine/input/Input.h"

namespace veloria {

VELORIA_COMPONENT(UIManager)

static const bool isPlugged = StartSteps::Plug("UIManager.Init", [] { UIManager::instance->Init(); });

void UIManager::Describe(Type& type) {
  PanelHub::Describe(type);
  Toast::Describe(type);
  MenuCounters::Describe(type);
}

void UIManager::Awake() {
  instance = this;
  CollectPanels(GetObject());
}

void UIManager::Init() {
  UIInit();
  activePanel = panels.at(Panel::Start);
}

void UIManager::Update() {
  if (Input::Get().WasBackPressed()) GoBack();
}

}  // namespace veloria
