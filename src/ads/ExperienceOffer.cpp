#include "ads/ExperienceOffer.h"

#include "ads/AdsManager.h"
#include "base/Numbers.h"
#include "games/progression/ExpManager.h"
#include "games/progression/GameRewards.h"
#include "player/economy/Economy.h"
#include "player/economy/Levels.h"
#include "ui/popups/PopupManager.h"

namespace veloria {

void ExperienceOffer::Open(float multiplier, int experience, bool isOnline) {
  if (!AdsManager::instance->onlineDoubleGift || multiplier <= 1) return;
  if (ExpManager::instance->IsComplete()) return;
  const std::string times = FormatNumber(static_cast<double>(multiplier), 2);
  // How many more experience points the player gets for watching the advert. After an offline game the multiplied
  // points are added to the ordinary ones; after an online game only the difference between both is added.
  const int whole = static_cast<int>(multiplier * static_cast<float>(experience));
  const int bonus = isOnline ? whole - experience : whole;
  // Nobody wants to watch a film for what they wouldn't notice.
  constexpr int percentOfLevel = 3;
  if (bonus * 100 < LevelAt(Economy::Level()).maxValue * percentOfLevel) return;
  PopupManager::Ask({.fa = times + " برابر\nبرای تجربهٔ بیشتر یک ویدیو می‌بینید؟",
                     .en = times + "X\nWatch a video for more experience?"},
                    [isOnline, bonus] {
                      AdsManager::RequestVideoAd(
                          {.ItemId = isOnline ? "double_online_gift" : "double_gift"},
                          [bonus] { GameRewards::instance->IncreaseExp(bonus); }, AdsManager::TellOfNoReward);
                    });
}

}  // namespace veloria
