#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "rewards/GiftUtil.h"
#include "settings/Challenge.h"

namespace veloria {

// A gift for each day on which the player comes back. The gifts become larger from day to day, and after a missed day
// the series begins anew. A day counts as taken only together with its gift.
class DailyRewardManager : public Component {
 public:
  static inline Ref<DailyRewardManager> Instance;

  std::vector<DailyRewardItem> dailyRewardItemInfos;

  static bool IsDailyRewardEnabled();
  void Init();
  void LoadDailyRewardData();
  // Reads the gift for one day of the series, or gives nothing if that is impossible. `rewards` ends with a
  // replacement, which is used if the player already owns the gift.
  static std::optional<DailyRewardItem> CheckCosmeticRewards(const std::string& stepId,
                                                             const std::vector<Challenge::Item>& rewards);
  // Decides which day's gift can be taken now. Gives false if the player has already taken today's gift.
  bool CheckDailyRewardData(std::vector<DailyRewardItem>& dailyRewards);

  // The day whose gift can be taken now, or null.
  const DailyRewardItem* OpenDay() const;
  void Claim();
  void Open();

  void Awake() override { Instance = this; }
  static void Describe(Type& type);

 private:
  // Replaces rewards that the player has got elsewhere since the days were read.
  void ReplaceOwned();
  void ResetDailyRewards(std::vector<DailyRewardItem>& dailyRewards);
  void Begin();

  std::string currentDailyRewardId_;  // identifies the present series
};

}  // namespace veloria
