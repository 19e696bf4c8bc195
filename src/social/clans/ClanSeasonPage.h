#pragma once

#include "player/clans/ClanSeason.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class HonorCupHelper;
class Image;
class LoadBanner;
class RtlText;
class SlideShow;
class Text;
class Translation;

// A row in the list of prizes for the season's best clans: a rank, and what a clan with this rank gets.
class ClanRewardsObj : public Component {
 public:
  struct Reward {
    int place = 0;  // the clan's rank in the season, counted from 0
    ClanSeasonRewards reward;
  };
  // In the list of prizes for the season's best clans: the special backgrounds for the first three ranks.
  std::vector<Ref<Object>> rankBackgrounds;
  Ref<Object> normalBackground;
  Ref<Text> rank, ticket, coin;
  Ref<Translation> title;
  Ref<Object> cupObj;
  Ref<Image> cupImage;

  void SetData(const Reward& reward);
  static void Describe(Type& type);
};
class ClanRewardList : public PooledList<ClanRewardsObj::Reward, ClanRewardsObj> {};

// The list of all rewards of a clan season.
class ClanSeasonPage : public Component {
 public:
  Ref<ClanRewardList> rewardsGrid;

  void OnEnable() override;
  static void Describe(Type& type);
};

// A picture with a text about the clans' season: whether it is running, and how much time is left.
class ClanSeasonCard : public Component {
 public:
  Ref<Translation> texts;
  Ref<Text> seasonTimerText;
  Ref<Object> time;  // shows how much time is left in the clans' season; hidden once the season is over

  void Awake() override;
  void OnEnable() override { ChangeEndSeasonBanner(); }
  void Update() override;
  static void Describe(Type& type);

 private:
  void ShowPicture();
  void ChangeEndSeasonBanner();

  std::int64_t shown_ = -1;
};

// The banners above the list of clans. The first one shows the state of the season, and opens the rewards or, for the
// creator of a winning clan, the window for sharing out the prize. All other banners are loaded from the server.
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
