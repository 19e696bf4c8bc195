/*
 * Passes the game's advert requests to one VelorAds object and turns the results that come back
 * into the callers' callbacks. Awake creates that object, and Init, registered as a start step,
 * configures it, so Awake has to run first. Rewarded and interstitial videos share RequestFilm,
 * which keeps track of running requests, shows and hides the loading sign, and reduces the many
 * possible results to a single end. Native adverts take a separate path and stay in a map by their
 * ItemId until a newer one replaces them.
 */
#include "ads/AdsManager.h"

#include "ads/AdReports.h"
#include "ads/MediationConfig.h"
#include "ads/NativeBanner.h"
#include "ads/VideoAdHelper.h"
#include "ads/local/LocalAdHost.h"
#include "ads/plugin/VelorAds.h"
#include "base/AtStart.h"
#include "base/Log.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Preferences.h"
#include "net/http/Outages.h"
#include "services/settings/GameSettings.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(AdsManager)

namespace {

VELORIA_AT_START {
  StartSteps::Register("AdsManager.Init", [] { AdsManager::instance->Init(); });
}

// The names by which the configuration switches adverts on or off, each for one place in the game.
constexpr std::pair<const char*, bool AdsManager::*> switches[] = {
    {"DoubleGift", &AdsManager::doubleGift},
    {"LuckyWheel", &AdsManager::luckyWheel},
    {"DizorirezuvePreroll", &AdsManager::cinemaPreRoll},
    {"OfflineGameStart", &AdsManager::offlineGameStart},
    {"DizorirezuveBanner", &AdsManager::cinemaBanner},
    {"MesaageNativeAds", &AdsManager::messageNativeAds},
    {"ClanNativeAds", &AdsManager::clansAds},
    {"MainMenuNativeAds", &AdsManager::specialOfferNativeAds},
    {"OnlineEndGameMultiplierNativeAds", &AdsManager::onlineDoubleGift},
};

}  // namespace

// Constructor and destructor are defined here because the header only declares VelorAds, and a
// unique_ptr can destroy its object only where the type is complete.
AdsManager::AdsManager() = default;
AdsManager::~AdsManager() = default;

void AdsManager::Awake() {
  ads_ = std::make_unique<VelorAds>(VelorAdsSettings::Read(ReadAsset("settings/VelorAdsSettings.json")),
                                    &LocalAdHost::MakeProvider, *this);
  // Requests and impressions are reported from these two events. Clicks and rewards are reported
  // from the result callbacks further down.
  ads_->OnBeforeRequest.Add(&AdReports::BeforeRequest);
  ads_->OnImpression.Add(&AdReports::Impression);
}

// --- The configuration ---

void AdsManager::Init() {
  // The switches must be read before the check of specialOfferNativeAds below, and the networks
  // set up before that advert is requested.
  log::Guard("LoadAdsConfigs", [this] { LoadAdsConfigs(); });
  log::Guard("VelorAds Configure", [this] { ConfigVelorAds(); });
  if (specialOfferNativeAds) VideoAdHelper::instance->SpecialOfferNativeBannerAd();
  GameSettings::SetAdsLimitCount(GameSettings::Setting("adslimitcount", GameSettings::AdsLimitCount()));
}

void AdsManager::LoadAdsConfigs() {
  const auto& records = GameSettings::GameData();
  if (records.empty()) return;
  const Challenge* record = Challenge::Find(records, "ads_config");
  if (!record) return log::Error("ads_config Key Not Found In Events");
  for (const auto& [name, isOn] : switches) {
    const Challenge::Step* step = record->FindStep(name);
    // The configuration can only switch a place off. A place without a step, or a step without
    // "active", keeps its value; "active" 0 under "LuckyWheel" sets luckyWheel to false.
    if (step && step->Number("active", 1) == 0) this->*isOn = false;
  }
}

void AdsManager::ConfigVelorAds() {
  const std::vector<MediationConfig> configs = MediationConfig::Load();
  // This is also true for an empty list, so a missing mediation record leaves the ad networks
  // unconfigured, just as a record with all networks switched off does.
  if (std::ranges::none_of(configs, &MediationConfig::isEnabled)) return log::Warning("VelorAds Is Disabled");
  // Changes the settings of ads_ in place, so it has to come before Configure.
  MediationConfig::Apply(configs, ads_->Settings.adProviders);
  ads_->Configure();
}

// --- Films ---

void AdsManager::RequestFilm(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnEnd onEnd) {
  // Refuses to request a video advert again while the first request for it is running. Some ad networks never report
  // the end of an advert, and the second request would then wait for ever.
  const auto film = std::pair(kind, requestInfo.ItemId);
  // Kind and ItemId together identify a request, so a rewarded and an interstitial video with the
  // same ItemId can run side by side. A refused request ends at once and leaves the loading sign
  // and the entry of the first request alone.
  if (!running_.insert(film).second) return onEnd(false, "adItemId " + requestInfo.ItemId + " Is Running");
  UIManager::instance->ShowLoading(true);
  // The flag is shared through a pointer because this lambda is copied into both onResult and
  // onError. With a plain bool each copy would have its own flag, and a result followed by an
  // error would end the request twice.
  const auto end = [this, film, onEnd, hasEnded = std::make_shared<bool>()](bool wasEarned, const std::string& error) {
    // The first end decides. If a network reports Reward and then Closed, the player keeps the
    // reward and the second call does nothing.
    if (std::exchange(*hasEnded, true)) return;  // some ad networks report the end of an advert more than once
    // The entry is erased and the loading sign hidden before onEnd runs, so the callback may
    // request the same advert again without being refused.
    running_.erase(film);
    UIManager::instance->ShowLoading(false);
    onEnd(wasEarned, error);
  };
  const auto onResult = [kind, end](const AdRequestResult& result) {
    switch (result.AdStatus) {
      case AdStatus::Impression:
        // The advert is on the screen now, so the loading sign goes, but the request still counts
        // as running until one of the results below ends it.
        return UIManager::instance->ShowLoading(false);
      case AdStatus::Clicked:
        if (kind == AdItemCategoryType::Interstitial) AdReports::Click(kind, result);
        return;
      case AdStatus::Reward:
        AdReports::Reward(result);
        return end(true, "");
      case AdStatus::Skipped:
        return end(false, "Skipped");
      case AdStatus::Closed:
        return end(false, "Closed");
      case AdStatus::Unknown:
        return end(false, "Unknown");
      case AdStatus::None:
        return;
    }
  };
  const auto onError = [end](const AdError& error) { end(false, error.Error); };
  if (kind == AdItemCategoryType::RewardVideo) {
    ads_->RequestRewardedAd(requestInfo, onResult, onError);
  } else {
    ads_->RequestInterstitialAd(requestInfo, onResult, onError);
  }
}

void AdsManager::RequestVideoAd(const AdRequestInfo& requestInfo, Done onReward, Failed onError) {
  instance->RequestFilm(AdItemCategoryType::RewardVideo, requestInfo,
                        [onReward, onError](bool wasEarned, const std::string& error) {
                          if (wasEarned) {
                            // Runs before the preferences are saved, so that what the callback
                            // writes there is stored as well.
                            if (onReward) onReward();
                            // Stores the reward at once, because the player has earned it by watching the whole video
                            // advert.
                            Preferences::Save();
                            return;
                          }
                          log::Write(http::FailureLevel(), "AdsManager RequestVideoAd Err: " + error);
                          if (onError) onError(error);
                        });
}

// The two words compared here are the ones that RequestFilm passes on for these results and must
// stay the same in both places. All other errors, including the refusal of a request that is still
// running, lead to the second message.
void AdsManager::TellOfNoReward(const std::string& error) {
  if (error == "Skipped" || error == "Closed") {
    return Tell({.fa = "ویدیو را تا پایان ندیدید، پس جایزه‌ای نمی‌گیرید",
                 .en = "You didn't watch the video to its end, so there is no reward"});
  }
  Tell({.fa = "ویدیویی برای نمایش وجود ندارد", .en = "No video ad available"});
}

void AdsManager::RequestInterstitialAd(const AdRequestInfo& requestInfo, Done onDone) {
  // Outcome and error are dropped on purpose: onDone runs after a skipped, failed or refused
  // advert too, so the caller can simply go on.
  instance->RequestFilm(AdItemCategoryType::Interstitial, requestInfo, [onDone](bool, const std::string&) {
    if (onDone) onDone();
  });
}

// --- Adverts inside a screen ---

void AdsManager::RequestNativeAd(const AdRequestInfo& requestInfo, Done onImpression, Done onError) {
  AdsManager& self = *instance;
  const auto onResult = [&self, onImpression](const AdRequestResult& result) {
    if (result.AdStatus == AdStatus::Clicked) AdReports::Click(AdItemCategoryType::NativeBanner, result);
    if (result.AdStatus != AdStatus::Impression) return;
    // Takes the previous advert of this ItemId out of the map before the new one is stored,
    // because its data is still needed to destroy it. For the first advert of an ItemId the handle
    // is empty and nothing is destroyed.
    const auto old = self.natives_.extract(result.ItemId);
    self.natives_[result.ItemId] = result;
    if (old) self.ads_->DestroyNativeAd(old.mapped());
    if (onImpression) onImpression();
  };
  self.ads_->RequestNativeAd(requestInfo, onResult, [onError](const AdError& error) {
    log::Info("AdsManager RequestNativeAd Err: " + error.Error);
    if (onError) onError();
  });
}

void AdsManager::NativeBannerAd(const std::string& adItemId, int addIndex) {
  // Indexes outside 0 to 3 are ignored here, as is a place whose screen hasn't been opened yet.
  if (addIndex < 0 || addIndex >= PlaceCount) return;
  if (const Ref<NativeBanner> place = nativeBanner[static_cast<std::size_t>(addIndex)]) place->NativeBannerAd(adItemId);
}

void AdsManager::HideNativeBanner(int index) {
  // Unlike NativeBannerAd, this throws std::out_of_range for an index that isn't a place; a
  // negative one becomes a huge number in the cast.
  if (const Ref<NativeBanner> place = nativeBanner.at(static_cast<std::size_t>(index))) place->Hide();
}

}  // namespace veloria
