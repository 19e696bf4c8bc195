/*
 * Reads the booster packs for tournaments from the configuration, and puts the times of boosters
 * into words in Farsi or English. ReadAll takes the packs from the shop "tournament_booster" and
 * then looks up each id in "tournament_booster_config" to learn whether the pack is enabled. A
 * pack's length is given in hours with a fraction, but the time left on a running booster in whole
 * seconds.
 */
#include "social/tournament/BoosterPacks.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "services/settings/Configuration.h"
#include "services/settings/ShoppingCenter.h"

namespace veloria {

std::string TournamentBoosterInfo::GetBoosterDurationInString(float duration, bool isEnLan) {
  if (duration < 0) return "";
  const int hours = static_cast<int>(duration);
  // The fraction of the hour becomes minutes: 1.5 gives 1 h 30 min, 0.25 gives a 15-minute
  // booster, and 2 gives a 2-hour booster.
  const int minutes = RoundHalfToEven((duration - static_cast<float>(hours)) * 60);
  const std::string h = std::to_string(hours), m = std::to_string(minutes);
  if (hours < 1) return isEnLan ? m + "-minute booster" : "شتاب‌دهندهٔ " + m + " دقیقه‌ای";
  if (minutes <= 0) return isEnLan ? h + "-hour booster" : "شتاب‌دهندهٔ " + h + " ساعته";
  return isEnLan ? "Booster for " + h + " h " + m + " min" : "شتاب‌دهندهٔ " + h + " ساعت و " + m + " دقیقه";
}

std::vector<TournamentBoosterInfo> TournamentBoosterInfo::ReadAll() {
  std::vector<TournamentBoosterInfo> packs;
  const bool areRead = log::Guard("GetBoosterPacksData", [&] {
    const auto shop = ShoppingCenter::FindShop("tournament_booster");
    if (!shop) throw Error("tournament_booster Key Not Found");
    for (const ShoppingCenter::Step& step : shop->steps) {
      TournamentBoosterInfo& pack = packs.emplace_back(TournamentBoosterInfo{
          .price = step.Price(), .currency = step.currency, .id = step.id, .name = Words::Split(step.name)});
      const ShoppingCenter::Reward* booster = step.Find("tournament_booster");
      // A pack without a booster among its rewards stays in the list, with its duration and
      // multiplier at their defaults.
      if (!booster) continue;
      // The count holds two numbers in one text, first the duration and then the multiplier.
      const TwoNames numbers = TwoNames::Split(booster->item_count);
      pack.duration = static_cast<float>(ParseNumber<double>(numbers.first));
      pack.multiplier = static_cast<float>(ParseNumber<double>(numbers.second));
    }
  });
  // An error in one pack also drops those already read, so callers get either the whole list or an
  // empty one.
  if (!areRead) return {};
  const Challenge* rules = Challenge::Find(Configuration::GameData(), "tournament_booster_config");
  if (!rules) {
    log::Error("tournament_booster_config Key Not Found In GameData");
    return packs;
  }
  for (TournamentBoosterInfo& pack : packs) {
    // The present value is the fallback, so a pack keeps its default if its id or the entry
    // "enable" is absent.
    if (const Challenge::Step* step = rules->FindStep(pack.id)) pack.enable = step->Number("enable", pack.enable) == 1;
  }
  return packs;
}

std::string GetRemainingBoosterTimeInString(int seconds, bool isEnLan) {
  if (seconds < 0) return "";
  // 3725 seconds give 1 h, 62 % 60 = 2 min and 5 s. The texts below leave out leading units that
  // are zero, so 125 seconds read "2 min 5 s".
  const std::string h = std::to_string(seconds / 3600), m = std::to_string(seconds / 60 % 60),
                    s = std::to_string(seconds % 60);
  if (isEnLan) {
    if (seconds >= 3600) return "You have " + h + " h " + m + " min " + s + " s left on your booster";
    if (seconds >= 60) return "You have " + m + " min " + s + " s left on your booster";
    return "You have " + s + " s left on your booster";
  }
  const std::string left = seconds >= 3600 ? h + " ساعت و " + m + " دقیقه و " + s + " ثانیه"
                           : seconds >= 60 ? m + " دقیقه و " + s + " ثانیه"
                                           : s + " ثانیه";
  return "از اعتبار شتاب‌دهندهٔ شما\n" + left + " باقی مانده است";
}

}  // namespace veloria
