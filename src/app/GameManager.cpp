#include "app/GameManager.h"

#include "base/DateTime.h"
#include "economy/Trades.h"
#include "engine/platform/Application.h"
#include "launch/StartSteps.h"
#include "player/PlayerData.h"
#include "services/arrival/Arrival.h"
#include "settings/Configuration.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(GameManager)

namespace {

const bool arePlugged =
    StartSteps::Plug("SetCustomDimension", [] { PlayerData::Save("market_type", Application::StoreChannel()); }) &&
    StartSteps::Plug("LastLogin", [] { PlayerData::Save("last_login", DateTime::Now().Format(storedDatePattern)); });

// What the start asked for and didn't get is asked for again, ever more seldom, and never while he plays.
Routine AskAgain() {
  constexpr float soon = 10, seldom = 120;
  for (float pause = soon;;) {
    co_await Seconds(pause);
    const bool isAllThere = Arrival::IsComplete() && !StartQuestion::AreOpen();
    if (isAllThere) pause = soon;
    if (isAllThere || !Application::IsReachable() || !UIManager::instance->mainMenu->IsShown()) continue;
    pause = std::min(2 * pause, seldom);
    Arrival::Complete(StartQuestion::AskOpen);
  }
}

}  // namespace

void GameManager::Awake() { Configuration::Read(); }

void GameManager::Start() {
  StartSteps::Run();
  Trades::AskForOpen();
  StartRoutine(AskAgain());
}

}  // namespace veloria
