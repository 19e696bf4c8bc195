#include "social/clans/ClanSeasonPage.h"

#include "clans/ClanTime.h"
#include "cosmetics/CardUtil.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "pictures/RemoteImage.h"
#include "pictures/SlideShow.h"
#include "social/clans/ClanSeasonBank.h"
#include "social/clans/ClansManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(ClanRewardsObj)
VELORIA_COMPONENT(ClanRewardsController)
VELORIA_COMPONENT(ClanSeasonPage)
VELORIA_COMPONENT(ClanSeasonBanner)

// --- The prizes ---

void ClanRewardsObj::Describe(Type& type) {
  VELORIA_FIELDS(ClanRewardsObj, rank, ticket, coin, title, cupObj, cupImage);
}

void ClanRewardsObj::SetData(const Reward& reward) {
  struct Ordinal {
    const char* fa;
    const char* en;
  };
  constexpr Ordinal ordinals[] = {{"اول", "1st"}, {"دوم", "2nd"},  {"سوم", "3rd"},  {"چهارم", "4th"}, {"پنجم", "5th"},
                                  {"ششم", "6th"}, {"هفتم", "7th"}, {"هشتم", "8th"}, {"نهم", "9th"},   {"دهم", "10th"}};
  rank->text = std::to_string(reward.place + 1);
  ticket->text = UIManager::SetNut(reward.reward.gem);
  coin->text = UIManager::SetNut(reward.reward.coin);
  const bool isNamed = reward.place < static_cast<int>(std::size(ordinals));
  const Ordinal ordinal = isNamed ? ordinals[reward.place] : Ordinal{"", ""};
  title->Set(isNamed ? std::string("جوایز اکیپ ") + ordinal.fa : "جوایز اکیپ",
             isNamed ? std::string("The ") + ordinal.en + " Clan Rewards" : "Clan Rewards");
  cupObj->SetActive(reward.reward.cup != -1);
  if (reward.reward.cup != -1) cupImage->picture = HonorCupUtil::GetHonorCupSpriteById(reward.reward.cup);
}

void ClanSeasonPage::Describe(Type& type) { VELORIA_FIELDS(ClanSeasonPage, rewardsGrid); }

void ClanSeasonPage::OnEnable() {
  std::vector<ClanRewardsObj::Reward> rows;
  for (const ClanSeasonRewards& reward : ClanSeason::rewards) rows.push_back({static_cast<int>(rows.size()), reward});
  rewardsGrid->LoadData(std::move(rows));
}

// --- The banners ---

void ClanSeasonBanner::Describe(Type& type) {
  VELORIA_FIELDS(ClanSeasonBanner, bannerSlideShow, seasonTimerBanner, texts, seasonTimerText);
  VELORIA_OPERATIONS(ClanSeasonBanner, Open);
}

void ClanSeasonBanner::Awake() {
  ClanSeason::changed.Add(*this, [this] {
    hasAskedAnew_ = false;
    SetGlobalBanner();
  });
  Clans::changed.Add(*this, [this] { ChangeEndSeasonBanner(); });
  SetGlobalBanner();
}

void ClanSeasonBanner::OnEnable() {
  ChangeEndSeasonBanner();
  moving_.Stop();
  if (bannerSlideShow->images.size() > 1) moving_ = StartRoutine(bannerSlideShow->BannerShowMove());
}

void ClanSeasonBanner::SetGlobalBanner() {
  for (const Ref<Object>& slide : slides_) slide->Destroy();
  slides_.clear();
  bannerSlideShow->images = {seasonTimerBanner};
  bannerSlideShow->currentIndex = 0;
  for (std::size_t i = 0; i < ClanSeason::slides.size(); ++i) {
    const ClanSeason::Slide& slide = ClanSeason::slides[i];
    // The first picture lies behind the season's own words.
    LoadBanner& banner =
        i == 0 ? *seasonTimerBanner : Instantiate("clans/banner", &*bannerSlideShow->grid).Get<LoadBanner>();
    banner.link = slide.link;
    banner.Show(slide.imageUrl);
    if (i == 0) continue;
    slides_.emplace_back(banner.GetObject());
    bannerSlideShow->images.emplace_back(banner);
  }
  if (GetObject().IsActive()) OnEnable();
}

void ClanSeasonBanner::ChangeEndSeasonBanner() {
  if (!ClanSeason::IsKnown()) return texts->Set("", "");
  switch (ClanSeason::Status()) {
    case SeasonStatus::nextSeason:
      return texts->Set(" تا شروع فصل بعدی", "Next Season In");
    case SeasonStatus::active:
      return texts->Set("تا پایان فصل", "Until the season ends");
    case SeasonStatus::reward:
      if (Clans::Own().IsCreator(Clans::OwnId()) && ClanSeason::OwnReward()) {
        return texts->Set(" برای دریافت جوایز کلیک کنید", " Click For Getting Rewards");
      }
      return texts->Set(" منتظر دریافت جوایز باشید", " Wait For Rewards");
  }
}

void ClanSeasonBanner::Open() {
  const bool isBank = ClanSeason::IsKnown() && ClanSeason::Status() == SeasonStatus::reward &&
                      Clans::Own().IsCreator(Clans::OwnId()) && ClanSeason::OwnReward();
  if (isBank) return ClansManager::instance->OpenPage("bank");
  if (!seasonTimerBanner->link.empty()) seasonTimerBanner->GotoLink();
  ClansManager::instance->OpenPage("season");
}

void ClanSeasonBanner::Update() {
  if (!ClanSeason::IsKnown()) return;
  const std::int64_t left = ClanSeason::RemainedSeconds();
  if (left == shown_) return;
  shown_ = left;
  seasonTimerText->text = ClanTimeText(left);
  if (left > 0) return;
  ChangeEndSeasonBanner();
  // The services know what comes now: the next season, or who has won.
  if (std::exchange(hasAskedAnew_, true)) return;
  ClanSeason::Load();
  Clans::Load();
}

}  // namespace veloria
