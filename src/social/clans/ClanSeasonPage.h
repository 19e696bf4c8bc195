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

// The reward for the clan on one place of the ranking.
class ClanRewardsObj : public Component {
 public:
  struct Reward {
    int place = 0;  // the place, counted from 0
    ClanSeasonRewards reward;
  };
  std::vector<Ref<Object>> rankBackgrounds;  // the backgrounds of the first three places
  Ref<Object> normalBackground;
  Ref<Text> rank, ticket, coin;
  Ref<Translation> title;
  Ref<Object> cupObj;
  Ref<Image> cupImage;

  void SetData(const Reward& reward);
  static void Describe(Type& type);
};
class ClanRewardsController : public PooledList<ClanRewardsObj::Reward, ClanRewardsObj> {};

// The list of all rewards.
class ClanSeasonPage : public Component {
 public:
  Ref<ClanRewardsController> rewardsGrid;

  void OnEnable() override;
  static void Describe(Type& type);
};

// Shows how the season stands, in words and in time, on the season's picture.
class ClanSeasonCard : public Component {
 public:
  Ref<Translation> texts;
  Ref<Text> seasonTimerText;
  Ref<Object> time;  // the part that holds the remaining time; hidden when no time is left

  void Awake() override;
  void OnEnable() override { ChangeEndSeasonBanner(); }
  void Update() override;
  static void Describe(Type& type);

 private:
  void ShowPicture();
  void ChangeEndSeasonBanner();

  std::int64_t shown_ = -1;
};

// The banners above the clans. The first one tells how the season stands, and leads to the rewards or, for a creator
// whose clan has won, to the bank. Slides from the services follow it.
class ClanSeasonBanner : public Component {
 public:
  Ref<SlideShow> bannerSlideShow;
  Ref<LoadBanner> seasonTimerBanner;

  void Open();

  void Awake() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void SetGlobalBanner();

  std::vector<Ref<Object>> slides_;
  bool wasOver_ = false;
};

}  // namespace veloria
