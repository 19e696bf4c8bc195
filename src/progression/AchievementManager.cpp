/*
 * Books a won game under its map, in the online or offline records depending on the present game,
 * and tells listeners once both counts are stored.
 */
#include "progression/AchievementManager.h"

#include "economy/Economy.h"
#include "player/PresentGame.h"

namespace veloria {

void AchievementManager::CheckMapAchievement(const std::string& map, bool decreaseFromLoses) {
  const bool isOnline = PresentGame::IsOnline();
  Json losses = isOnline ? Economy::LoseOnline() : Economy::LoseOffline();
  // A map without a recorded loss is left alone, so the count doesn't become negative.
  if (decreaseFromLoses && losses.GetOr(map, 0) > 0) {
    losses.Set(map, losses.GetOr(map, 0) - 1);
    isOnline ? Economy::SetLoseOnline(losses) : Economy::SetLoseOffline(losses);
  }
  Json wins = isOnline ? Economy::WinOnline() : Economy::WinOffline();
  wins.Set(map, wins.GetOr(map, 0) + 1);
  isOnline ? Economy::SetWinOnline(wins) : Economy::SetWinOffline(wins);
  Economy::gamesCounted.Invoke();
}

}  // namespace veloria
