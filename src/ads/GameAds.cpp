/*
 * Decides from the player's level and two counters which advert, if any, comes around an offline
 * game. One counter is stored in the preferences and picks the offer before a game; the other
 * lives in memory and counts games since the last forced video. CheckForForceStuff also decides
 * whether the shop is due, and the next AfterGame acts on that.
 */
#include "ads/GameAds.h"

#include "ads/AdsManager.h"
#include "ads/VideoAdHelper.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "services/settings/GameSettings.h"
#include "ui/WindowTurn.h"

namespace veloria {

VELORIA_COMPONENT(GameAds)

namespace {

constexpr int firstLevelWithFilms = 21;
constexpr int firstLevelWithAdverts = 11;
constexpr const char* startsKey = "show_ads_lucky_counter";

}  // namespace

void GameAds::BeforeGame(bool hasLuck, std::function<void(std::optional<bool> isLucky)> onDone) {
  const int starts = Preferences::GetInt(startsKey);
  Preferences::SetInt(startsKey, starts + 1);
  // Before every third offline game the player may be offered better cards for watching a video advert. The other games
  // may begin with an ordinary video advert.
  const bool isLuckyTurn = starts % 3 == 0;
  // With starts at 0, 3 or 6 it is a lucky turn. If the offer is then switched off or the player
  // already has luck, no ordinary video takes its place and the game begins at once.
  if (Economy::Level() >= firstLevelWithFilms) {
    if (isLuckyTurn && !hasLuck && AdsManager::instance->offlineGameStart) {
      return VideoAdHelper::instance->ShowOfflineGameStartRewardedVideo(std::move(onDone));
    }
    if (!isLuckyTurn && !VipManager::VIP()) {
      return AdsManager::RequestInterstitialAd({.ItemId = "offline_start_game"}, [onDone] { onDone(false); });
    }
  }
  onDone(false);
}

void GameAds::CheckForForceStuff(std::function<void()> onDone) {
  const int level = Economy::Level();
  if (playedNum_ >= GameSettings::ForceVideo() && level >= firstLevelWithFilms && Preferences::GetInt("ads") != 1) {
    playedNum_ = 0;
    return AdsManager::RequestInterstitialAd({.ItemId = "end_game"}, std::move(onDone));
  }
  // True for odd multiples of five: after 5 or 15 games, but not after 10.
  isShopDue_ = level >= firstLevelWithAdverts && playedNum_ % 2 == 1 && playedNum_ % 5 == 0;
  const bool hasAdvert = level >= firstLevelWithAdverts && !isShopDue_;
  AdsManager::instance->NativeBannerAd(hasAdvert ? "end_game" : "select_game",
                                       hasAdvert ? AdsManager::EndGame : AdsManager::SelectGame);
  onDone();
}

void GameAds::AfterGame(const models::GameResultData& result) {
  // Clears the flag while reading it, so one decision opens the shop at most once.
  if (std::exchange(isShopDue_, false)) {
    StartRoutine(OpenShop());
  } else {
    VideoAdHelper::instance->CheckCanShowRefundAdOrDoubleXpAd(false, result);
  }
}

Routine GameAds::OpenShop() {
  const WindowTurn turn(WindowTurn::Rank::Offer);
  co_await turn.ComesBeforeGame();
  if (turn.HasCome()) shopOpened.Invoke(World::Get().random.Range(0, 2) == 0);
}

}  // namespace veloria
