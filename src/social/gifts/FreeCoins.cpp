/*
 * Pays coins for adverts and blocks the rows for a while once the limit is reached. The count and
 * the time of the last advert lie in the preferences, so the pause outlasts a restart.
 * CheckAdLimitTime derives everything the rows show from these two values; it runs when the limit
 * is reached and whenever a row is enabled.
 */
#include "social/gifts/FreeCoins.h"

#include "ads/AdsManager.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Button.h"
#include "player/countdowns/TimeManager.h"
#include "player/economy/ServerClock.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/VelorServices.h"
#include "services/settings/GameSettings.h"
#include "shop/checkout/Checkout.h"
#include "social/gifts/GiftManager.h"

namespace veloria {

VELORIA_COMPONENT(FreeCoins)
VELORIA_COMPONENT(FreeCoinRow)

namespace {

constexpr const char* countKey = "ad_count";
constexpr const char* timeKey = "last_ad_time";
constexpr const char* timer = "adLimit";

// These numbers convert the stored time of the last advert. It is counted in ten-thousandths of a millisecond since the
// year 1, and its two highest bits aren't part of the time.
constexpr std::int64_t ticksInMillisecond = 10000;
constexpr std::int64_t millisecondsTo1970 = 62135596800000;
// Sets the sign bit, so the stored number is negative when read as a signed one. LastAdTime clears
// it with ticksMask before calculating.
constexpr std::uint64_t localMark = std::uint64_t{1} << 63;
constexpr std::uint64_t ticksMask = ~(std::uint64_t{3} << 62);

int PauseSeconds() { return VelorServices::Setting().Get<int>("showAdLimitTimerDuration"); }

}  // namespace

void FreeCoins::Describe(Type& type) { VELORIA_OPERATIONS(FreeCoins, FreeCoinVideo); }

void FreeCoins::FreeCoinVideo() {
  if (!Checkout::CheckBalanceLimits({.bringsCoins = videoGift})) return;
  const auto onReward = [this] {
    // GiftManager::Gift gives nothing above 999, so videoGift must not exceed that.
    GiftManager::instance->Gift("جایزهٔ دیدن ویدیو", videoGift, "FreeCoinVideo");
    Preferences::SetInt(countKey, AdsCount() + 1);
    // The count has already risen here: with a limit of 3, the third advert raises it from 2 to 3
    // and begins the pause.
    if (AdsCount() >= GameSettings::AdsLimitCount()) DisableAdsButton();
    watched.Invoke();
    GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Coin, videoGift, "Gift", "Video");
  };
  AdsManager::RequestVideoAd({.ItemId = "rewarded_video"}, onReward, AdsManager::TellOfNoReward);
}

int FreeCoins::AdsCount() { return Preferences::GetInt(countKey); }

DateTime FreeCoins::LastAdTime() {
  try {
    const auto ticks = static_cast<std::uint64_t>(std::stoll(Preferences::GetString(timeKey))) & ticksMask;
    return DateTime(static_cast<std::int64_t>(ticks) / ticksInMillisecond - millisecondsTo1970);
  } catch (const std::exception&) {
    // std::stoll throws if the text doesn't begin with a number or the number is too large. The
    // present time then stands in, which makes the advert's age about zero.
    return ServerClock::Now();
  }
}

void FreeCoins::SetLastAdTime(DateTime time) {
  // For 0 ms since 1970 this gives 62135596800000 * 10000 = 621355968000000000. That is below bit
  // 62, so the mask in LastAdTime doesn't damage it.
  const auto ticks = static_cast<std::uint64_t>((time.Milliseconds() + millisecondsTo1970) * ticksInMillisecond);
  Preferences::SetString(timeKey, std::to_string(static_cast<std::int64_t>(ticks | localMark)));
}

void FreeCoins::DisableAdsButton() {
  // Must come before the check, which measures the pause from this time. With an older time left
  // in place, the pause could count as over at once.
  SetLastAdTime(ServerClock::Now());
  CheckAdLimitTime();
}

void FreeCoins::CheckAdLimitTime() {
  const std::vector<FreeCoinRow*> rows = World::Get().All<FreeCoinRow>();
  const bool isPaused = AdsCount() >= GameSettings::AdsLimitCount();
  for (FreeCoinRow* row : rows) row->ShowPause(isPaused);
  if (!isPaused) return;
  // The player has watched all adverts that are allowed. If the pause hasn't begun yet, because the limit has just been
  // lowered, it begins now.
  if (!Preferences::Has(timeKey)) SetLastAdTime(ServerClock::Now());
  // With a pause of 3600 seconds and an advert 600 seconds ago, 3000 are left. Zero or less means
  // that the pause ran out in the meantime, perhaps while the game was closed.
  const double left = PauseSeconds() - ServerClock::AgeOf(LastAdTime());
  if (left <= 0) return EndPause();
  // This method runs again for each row that is enabled, so the earlier countdown is taken away
  // before a new one starts with the present rows.
  TimeManager::instance->RemoveTimer(timer);
  VelorTimer countdown{
      .timerName = timer, .timerDuration = static_cast<int>(left), .onComplete = [this] { EndPause(); }};
  for (const FreeCoinRow* row : rows) countdown.uiTimers.push_back(row->videoBlockTime);
  TimeManager::instance->AddTimer(std::move(countdown));
}

void FreeCoins::EndPause() {
  // The count alone decides whether there is a pause. Without this reset, the next check would
  // block the rows again.
  Preferences::SetInt(countKey, 0);
  for (FreeCoinRow* row : World::Get().All<FreeCoinRow>()) row->ShowPause(false);
}

// --- The row ---

void FreeCoinRow::Describe(Type& type) { VELORIA_FIELDS(FreeCoinRow, videoAds, blockTimeVideo, videoBlockTime); }

void FreeCoinRow::ShowPause(bool isPaused) {
  blockTimeVideo->SetActive(isPaused);
  videoAds->interactable = !isPaused;
}

// A row can appear in the middle of a pause and keeps no state of its own. FreeCoins::instance
// must be set by then.
void FreeCoinRow::OnEnable() { FreeCoins::instance->CheckAdLimitTime(); }

}  // namespace veloria
