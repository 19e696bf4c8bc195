#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "rewards/GiftUtil.h"
#include "settings/Challenge.h"

namespace veloria {

// A gift for each day on which the player comes back. They grow from day to day; whoever misses one begins anew. A day
// counts as taken together with its gift.
class DailyRewardManager : public Component {
 public:
  static inline Ref<DailyRewardManager> Instance;

  std::vector<DailyRewardItem> dailyRewardItemInfos;

  static bool IsDailyRewardEnabled();
  void Init();
  void LoadDailyRewardData();
  // One day; none when it can't be read. What the player owns already is replaced by the day's last reward.
  static std::optional<DailyRewardItem> CheckCosmeticRewards(const std::string& stepId,
                                                             const std::vector<Challenge::Item>& rewards);
  // Settles which day is open now. False when today's gift was taken.
  bool CheckDailyRewardData(std::vector<DailyRewardItem>& dailyRewards);

  // The day that can be taken; null when there is none.
  const DailyRewardItem* OpenDay() const;
  void Claim();
  void Open();

  void Awake() override { Instance = this; }
  static void Describe(Type& type);

 private:
  // What he has got elsewhere since the days were read.
  void ReplaceOwned();
  void ResetDailyRewards(std::vector<DailyRewardItem>& dailyRewards);
  void Begin();

  std::string currentDailyRewardId_;  // of the series
};

}  // namespace veloria
