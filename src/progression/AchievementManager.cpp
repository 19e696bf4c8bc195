#include "progression/AchievementManager.h"

#include "app/GameManager.h"
#include "ui/UIManager.h"

namespace veloria {

void AchievementManager::CheckMapAchievement(const std::string& map, bool decreaseFromLoses) {
  GameManager& game = *GameManager::instance;
  const bool isOnline = game.IsOnline();
  Json losses = isOnline ? game.LoseOnline() : game.LoseOffline();
  if (decreaseFromLoses && losses.Get(map, 0) > 0) {
    losses.Set(map, losses.Get(map, 0) - 1);
    isOnline ? game.SetLoseOnline(losses) : game.SetLoseOffline(losses);
  }
  Json wins = isOnline ? game.WinOnline() : game.WinOffline();
  wins.Set(map, wins.Get(map, 0) + 1);
  isOnline ? game.SetWinOnline(wins) : game.SetWinOffline(wins);
  UIManager::instance->SetProfileData(true);
}

}  // namespace veloria
