#pragma once

#include "clans/ClanSeason.h"
#include "lists/PooledList.h"

namespace veloria {

class HonorCupHelper;
class Image;
class LoadBanner;
class RtlText;
class SlideShow;
class Text;
class Translation;

// What the clan of one place gets.
class ClanRewardsObj : public Component {
 public:
  struct Reward {
    int place = 0;  // from 0
    ClanSeasonRewards reward;
  };
  Ref<Text> rank, ticket, coin;
  Ref<Translation> title;
  Ref<Object> cupObj;
  Ref<Image> cupImage;

  void SetData(const Reward& reward);
  static void Describe(Type& type);
};
class ClanRewardsController : public PooledList<ClanRewardsObj::Reward, ClanRewardsObj> {};

// The table of prizes.
class ClanSeasonPage : public Component {
 public:
  Ref<ClanRewardsController> rewardsGrid;

  void OnEnable() override;
  static void Describe(Type& type);
};

// The banners above the clans. The first tells how the season stands, counts down, and leads to the prizes or, for a
// creator whose clan has won, to the bank. The services' own slides follow it.
class ClanSeasonBanner : public Component {
 public:
  Ref<SlideShow> bannerSlideShow;
  Ref<LoadBanner> seasonTimerBanner;
  Ref<Translation> texts;
  Ref<Text> seasonTimerText;

  void Open();

  void Awake() override;
  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void SetGlobalBanner();
  void ChangeEndSeasonBanner();

  std::vector<Ref<Object>> slides_;
  RoutineHandle moving_;
  std::int64_t shown_ = -1;
  bool hasAskedAnew_ = false;
};

}  // namespace veloria
