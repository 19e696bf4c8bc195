#pragma once

#include "engine/Component.h"
#include "rewards/GiftUtil.h"

namespace veloria {

class Image;
class ScrollRect;
class Text;
class Translation;

// One day in the series of daily gifts.
class DailyReward : public Component {
 public:
  Ref<Translation> dailyNameText;
  Ref<Text> dailyValueText;
  Ref<Image> icon;   // the picture of a daily gift that has an amount, such as coins
  Ref<Image> thing;  // the picture of a daily gift that has no amount, such as an avatar
  Ref<Object> openGround;
  Ref<Object> claimedGround;
  Ref<Object> claimedObj;
  Ref<Object> dailyLockObj;

  void Init(const DailyRewardItem& item);
  static void Describe(Type& type);
};

// The page of the daily gift. It shows today's gift at the top, and the gifts of all days below.
class DailyRewardPanel : public Component {
 public:
  static inline Ref<DailyRewardPanel> instance;

  Ref<Text> todayValue;
  Ref<Image> todayPicture;
  Ref<Object> path;  // the line of beads that shows the series of daily gifts, with one bead for each day
  Ref<Translation> streak;
  Ref<ScrollRect> dailyRewardScroller;
  Ref<Object> dailyRewardParent;

  static void Open();
  static void Close();
  void Claim();

  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void ShowPath();
  void ShowStreak();
  Routine StartDailyRewardScroll();
};

}  // namespace veloria
