#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "rewards/GiftUtil.h"
#include "services/settings/Challenge.h"

namespace veloria {

// Gives the player a gift on each day on which they come back. The gifts become larger from day to day, and after a
// missed day the series begins anew.
class DailyRewardManager : public Component {
 public:
  static inline Ref<DailyRewardManager> instance;

  std::vector<DailyRewardItem> dailyRewardItemInfos;

  static bool IsDailyRewardEnabled();
  void Init();
  void LoadDailyRewardData();
  // Reads the gift for one day in the series of daily gifts. This is the first entry of `rewards`, or the last one if
  // the player already owns the first. Returns nothing if the gift can't be read.
  static std::optional<DailyRewardItem> CheckCosmeticRewards(const std::string& stepId,
                                                             const std::vector<Challenge::Item>& rewards);
  // Decides which day's gift can be taken now. Gives false if the player has already taken today's gift.
  bool CheckDailyRewardData(std::vector<DailyRewardItem>& dailyRewards);

  // The day whose gift can be taken now, or null.
  const DailyRewardItem* OpenDay() const;
  void Claim();
  void Open();

  static void Describe(Type& type);

 private:
  // Looks for daily gifts that weren't taken yet, but that the player already owns, and replaces them by other gifts.
  void ReplaceOwned();
  void ResetDailyRewards(std::vector<DailyRewardItem>& dailyRewards);
  void Begin();

  std::string currentDailyRewardId_;  // the id of the series of daily gifts that is running now
};

}  // namespace veloria
