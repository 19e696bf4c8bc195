/*
 * Leads the player from a tap on an offline map to the game. CheckUserEnter starts the routine
 * CheckForReward, which may wait for a confirmation; then StartMap shows the VIP information and
 * the tutorial, and OpenMap hands the map's index to OfflineStart. Any of these steps can end the
 * chain, for example if the level is too low or the map is closed.
 */
#include "rooms/lobby/OfflineGameMode.h"

#include "engine/Describe.h"
#include "games/table/OfflineStart.h"
#include "player/economy/Economy.h"
#include "rooms/lobby/OfflineMaps.h"
#include "rooms/lobby/TutorialHelper.h"
#include "rooms/lobby/TutorialManager.h"
#include "ui/UIManager.h"
#include "ui/language/LanguageManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(OfflineGameMode)

void OfflineGameMode::Describe(Type& type) {
  MapCard::Describe(type);
  VELORIA_OPERATIONS(OfflineGameMode, ShowInfo);
}

void OfflineGameMode::OfflineInit(OfflineMapRecord map) {
  info = std::move(map);
  ShowMap(info->bgColor);
  if (info->pay == 0) LanguageManager::instance->freeList.push_back(fee);
}

int OfflineGameMode::Balance() const { return Economy::Coin(); }

void OfflineGameMode::ShowInfo() {
  Tell(info->active == 1 ? info->description : Words{.fa = "فعلاً پرواز نداریم", .en = "No flight"});
}

void OfflineGameMode::CheckUserEnter() {
  if (!CanOpenMap || OfflineStart::instance->IsStarting()) return;
  if (!HasLevel()) return RefuseForLevel();
  RoutineHandle& waiting = OfflineMaps::instance->waitPopup;
  // All cards share this handle. Without the stop, a confirmation could also start a map that was
  // tapped earlier and is still waiting.
  waiting.Stop();
  waiting = StartRoutine(CheckForReward());
}

Routine OfflineGameMode::CheckForReward() {
  OfflineMaps& maps = *OfflineMaps::instance;
  // An earlier confirmation must be cleared first, or the wait below would end at once.
  maps.mapAccept = false;
  CanOpenMap = true;
  // Only a map without a reward asks for confirmation; the others go straight on.
  if (info->reward == 0) {
    UIManager::instance->OpenPopup(maps.enterMapPopUp);
    co_await Until([&maps] { return maps.mapAccept; });
  }
  StartMap();
}

void OfflineGameMode::StartMap() {
  if (!CanOpenMap) return;
  if (!HasLevel()) return RefuseForLevel();
  TutorialHelper::ShowVipInfo(info->vip || info->vipm, [this] {
    // The list may have been closed while the VIP information was shown.
    if (!IsShown()) return;
    TutorialManager::instance->ShowTutorial(info->mapType, [this](bool) { OpenMap(); });
  });
}

void OfflineGameMode::OpenMap() {
  if (info->active != 1) {
    Tell({.fa = "هوا خوب نیست، نمی‌توانیم پرواز کنیم",
          .en = "The weather is bad, we can't fly"});
    return;
  }
  PlayVipAnimation();
  OfflineStart& start = *OfflineStart::instance;
  vip->IsActive() ? start.StartVipNewGame(info->index) : start.StartNewGame(info->index);
}

}  // namespace veloria
