#include "ads/ExperienceOffer.h"

#include "ads/AdsManager.h"
#include "base/Numbers.h"
#include "progression/ExpManager.h"
#include "progression/GameRewards.h"
#include "ui/popups/PopupManager.h"

namespace veloria {

void ExperienceOffer::Open(float multiplier, int experience, bool isOnline) {
  if (!AdsManager::Instance->onlineDoubleGift || multiplier <= 1) return;
  if (ExpManager::instance->IsComplete()) return;
  const std::string times = FormatNumber(static_cast<double>(multiplier), 2) + "X";
  // After an offline game the whole product is added to what the player has already got. After an online game only the
  // missing part is added.
  const int whole = static_cast<int>(multiplier * static_cast<float>(experience));
  const int bonus = isOnline ? whole - experience : whole;
  PopupManager::Ask(
      {.fa = times + "\nمی‌خواهید XP بیشتری بگیرید؟", .en = times + "\nDo you want more XP?"},
      [isOnline, bonus] {
        AdsManager::RequestVideoAd(
            {.ItemId = isOnline ? "double_online_gift" : "double_gift"},
            [bonus] { GameRewards::instance->IncreaseExp(bonus); }, AdsManager::TellOfNoFilm);
      });
}

}  // namespace veloria
