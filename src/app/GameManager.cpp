#include "app/GameManager.h"

#include "base/DateTime.h"
#include "economy/Trades.h"
#include "engine/platform/Application.h"
#include "launch/StartSteps.h"
#include "player/PlayerData.h"
#include "settings/Configuration.h"

namespace veloria {

VELORIA_COMPONENT(GameManager)

namespace {

const bool arePlugged =
    StartSteps::Plug("SetCustomDimension", [] { PlayerData::Save("market_type", Application::StoreChannel()); }) &&
    StartSteps::Plug("LastLogin", [] { PlayerData::Save("last_login", DateTime::Now().Format(storedDatePattern)); });

}  // namespace

void GameManager::Awake() { Configuration::Read(); }

void GameManager::Start() {
  StartSteps::Run();
  Trades::AskForOpen();
}

}  // namespace veloria
