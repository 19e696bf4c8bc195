#include "app/GameManager.h"

#include "app/StartSteps.h"
#include "app/player/PlayerData.h"
#include "base/DateTime.h"
#include "engine/platform/Application.h"

namespace veloria {

VELORIA_COMPONENT(GameManager)

namespace {

const bool arePlugged =
    StartSteps::Plug("SetCustomDimension", [] { PlayerData::Save("market_type", Application::StoreChannel()); }) &&
    StartSteps::Plug("LastLogin", [] { PlayerData::Save("last_login", DateTime::Now().Format(storedDatePattern)); });

}  // namespace

void GameManager::Describe(Type& type) {
  MapCatalogue::Describe(type);
  LuckyCards::Describe(type);
  OfflineStart::Describe(type);
  HokmTable::Describe(type);
}

void GameManager::Awake() {
  instance = this;
  ReadConfiguration();
}

void GameManager::Start() { StartSteps::Run(); }

}  // namespace veloria
