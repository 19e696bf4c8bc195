/*
 * Shows the clans' season in three places: the list of prizes, a card with a countdown, and the
 * row of banners. They read the shared data in `ClanSeason`. The card and the banners redraw when
 * it reports a change, while the list is filled when its page is enabled. The clock is polled in
 * `Update`, and when it reaches zero, `ClanSeasonBanner` asks for the season and the clans again.
 */
#include "social/clans/ClanSeasonPage.h"

#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/Translation.h"
#include "player/OwnId.h"
#include "player/cosmetics/CardUtil.h"
#include "social/clans/ClanSeasonBank.h"
#include "social/clans/ClansManager.h"
#include "ui/pictures/RemoteImage.h"
#include "ui/pictures/SlideShow.h"

namespace veloria {

VELORIA_COMPONENT(ClanRewardsObj)
VELORIA_COMPONENT(ClanRewardList)
VELORIA_COMPONENT(ClanSeasonPage)
VELORIA_COMPONENT(ClanSeasonCard)
VELORIA_COMPONENT(ClanSeasonBanner)

// --- The prizes ---

void ClanRewardsObj::Describe(Type& type) {
  VELORIA_FIELDS(ClanRewardsObj, rankBackgrounds, normalBackground, rank, ticket, coin, title, cupObj, cupImage);
}

void ClanRewardsObj::SetData(const Reward& reward) {
  static const Words ordinals[] = {{.fa = "اول", .en = "1st"},  {.fa = "دوم", .en = "2nd"},
                                   {.fa = "سوم", .en = "3rd"},  {.fa = "چهارم", .en = "4th"},
                                   {.fa = "پنجم", .en = "5th"}, {.fa = "ششم", .en = "6th"},
                                   {.fa = "هفتم", .en = "7th"}, {.fa = "هشتم", .en = "8th"},
                                   {.fa = "نهم", .en = "9th"},  {.fa = "دهم", .en = "10th"}};
  const auto place = static_cast<std::size_t>(reward.place);
  for (std::size_t i = 0; i < rankBackgrounds.size(); ++i) rankBackgrounds[i]->SetActive(i == place);
  // With three special backgrounds, places 0 to 2 light one each, while place 3 lights none of
  // them and gets the normal one.
  normalBackground->SetActive(place >= rankBackgrounds.size());
  rank->text = std::to_string(reward.place + 1);
  ticket->text = FormatInteger(reward.reward.gem);
  coin->text = FormatInteger(reward.reward.coin);
  // Place 9 is the last with a name, "The 10th clan's rewards"; from place 10 on, the title is
  // just "Clan rewards".
  const bool isNamed = reward.place < static_cast<int>(std::size(ordinals));
  const Words ordinal = isNamed ? ordinals[reward.place] : Words{};
  title->Set({.fa = isNamed ? "جوایز اکیپ " + ordinal.fa : "جوایز اکیپ",
              .en = isNamed ? "The " + ordinal.en + " clan's rewards" : "Clan rewards"});
  // A cup of -1 means none. The object is switched both ways, because a pooled row may have shown
  // a cup before.
  cupObj->SetActive(reward.reward.cup != -1);
  if (reward.reward.cup != -1) cupImage->picture = HonorCupUtil::GetHonorCupSpriteById(reward.reward.cup);
}

void ClanSeasonPage::Describe(Type& type) { VELORIA_FIELDS(ClanSeasonPage, rewardsGrid); }

void ClanSeasonPage::OnEnable() {
  std::vector<ClanRewardsObj::Reward> rows;
  // The size before the insertion is the place, so the prizes must already be in order of rank.
  for (const ClanSeasonRewards& reward : ClanSeason::rewards) rows.push_back({static_cast<int>(rows.size()), reward});
  rewardsGrid->LoadData(std::move(rows));
}

// --- How the season stands ---

void ClanSeasonCard::Describe(Type& type) { VELORIA_FIELDS(ClanSeasonCard, texts, seasonTimerText, time); }

void ClanSeasonCard::Awake() {
  ClanSeason::changed.Add(*this, [this] { ShowPicture(); });
  // A change in the clans can alter only the text, which depends on whether the player is the
  // clan's creator.
  Clans::changed.Add(*this, [this] { ChangeEndSeasonBanner(); });
  ShowPicture();
}

// Shows the picture of the clans' season, which is loaded from the server, behind the text about the season.
void ClanSeasonCard::ShowPicture() {
  // Comes before the early return, so the text appears even when there is no picture.
  ChangeEndSeasonBanner();
  if (ClanSeason::slides.empty()) return;
  LoadBanner& banner = GetObject().Get<LoadBanner>();
  banner.link = ClanSeason::slides.front().link;
  banner.Show(ClanSeason::slides.front().imageUrl);
}

void ClanSeasonCard::ChangeEndSeasonBanner() {
  if (!ClanSeason::IsKnown()) return texts->Set({});
  switch (ClanSeason::Status()) {
    case SeasonStatus::nextSeason:
      return texts->Set({.fa = "تا شروع فصل بعدی", .en = "Next season in"});
    case SeasonStatus::active:
      return texts->Set({.fa = "تا پایان فصل", .en = "Until the season ends"});
    case SeasonStatus::reward:
      if (Clans::Own().IsCreator(OwnId()) && ClanSeason::OwnReward()) {
        return texts->Set({.fa = "برای دریافت جوایز اینجا بزنید", .en = "Tap to get the rewards"});
      }
      return texts->Set({.fa = "منتظر دریافت جوایز باشید", .en = "Wait for the rewards"});
  }
}

void ClanSeasonCard::Update() {
  if (!ClanSeason::IsKnown()) return;
  const std::int64_t left = ClanSeason::RemainedSeconds();
  // The text is rebuilt only when the number of seconds changes. `shown_` starts at -1, so a first
  // value of 0 is drawn too.
  if (std::exchange(shown_, left) == left) return;
  seasonTimerText->text = GetTimeInString(left);
  time->SetActive(left > 0);
  if (left == 0) ChangeEndSeasonBanner();
}

// --- The banners ---

void ClanSeasonBanner::Describe(Type& type) {
  VELORIA_FIELDS(ClanSeasonBanner, bannerSlideShow, seasonTimerBanner);
  VELORIA_OPERATIONS(ClanSeasonBanner, Open);
}

void ClanSeasonBanner::Awake() {
  ClanSeason::changed.Add(*this, [this] { SetGlobalBanner(); });
  SetGlobalBanner();
}

void ClanSeasonBanner::SetGlobalBanner() {
  // Only the banners made here are destroyed; `seasonTimerBanner` is not in `slides_` and stays
  // the first banner.
  for (const Ref<Object>& slide : slides_) slide->Destroy();
  slides_.clear();
  std::vector<Ref<LoadBanner>> banners{seasonTimerBanner};
  // Slide 0 is the picture of `ClanSeasonCard`, so the banners begin with slide 1. With no slides
  // or one, the loop does nothing.
  for (std::size_t i = 1; i < ClanSeason::slides.size(); ++i) {
    LoadBanner& banner = Instantiate("clans/banner", &*bannerSlideShow->grid).Get<LoadBanner>();
    banner.link = ClanSeason::slides[i].link;
    banner.Show(ClanSeason::slides[i].imageUrl);
    slides_.emplace_back(banner.GetObject());
    banners.emplace_back(banner);
  }
  bannerSlideShow->Show(std::move(banners));
}

void ClanSeasonBanner::Open() {
  const bool isBank = ClanSeason::IsKnown() && ClanSeason::Status() == SeasonStatus::reward &&
                      Clans::Own().IsCreator(OwnId()) && ClanSeason::OwnReward();
  if (isBank) return ClansManager::instance->OpenPage("bank");
  // A link is followed in addition to opening the page, not instead of it.
  if (!seasonTimerBanner->link.empty()) seasonTimerBanner->GotoLink();
  ClansManager::instance->OpenPage("season");
}

// When the season's time is over, asks the server once what follows: the next season, or the list of winners.
void ClanSeasonBanner::Update() {
  const bool isOver = ClanSeason::IsKnown() && ClanSeason::RemainedSeconds() == 0;
  // Lets only the change from running to over through: the sequence false, true, true loads once.
  // A new end date in the future makes `isOver` false again and so prepares the next load.
  if (std::exchange(wasOver_, isOver) || !isOver) return;
  ClanSeason::Load();
  Clans::Load();
}

}  // namespace veloria
