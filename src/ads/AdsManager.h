#pragma once

#include <functional>
#include <memory>
#include <set>

#include "ads/plugin/AdRequestInfo.h"
#include "engine/Component.h"

namespace veloria {

class NativeBanner;
class VelorAds;
struct AdRequestResult;

// Requests adverts for the whole game. Each request ends exactly once, whatever the ad networks do.
//
//   AdsManager::RequestVideoAd({.ItemId = "spin"}, [] { Turn(); }, [](const std::string&) { ShowBackKey(); });
class AdsManager : public Component {
 public:
  using Done = std::function<void()>;
  using Failed = std::function<void(const std::string& error)>;
  static inline Ref<AdsManager> Instance;

  // Shows a video advert for which the player gets something. `onReward` is called if the video advert was watched to
  // its end. Otherwise `onError` gets "Skipped", "Closed" or the error. Both are called only when nothing covers the
  // game any more.
  static void RequestVideoAd(const AdRequestInfo& requestInfo, Done onReward, Failed onError);
  // Tells the player that there is no video advert. Can be passed as `onError` by buttons that offer one.
  static void TellOfNoFilm(const std::string& error);
  // Shows a video advert between two screens, if there is one. `onDone` is called in any case.
  static void RequestInterstitialAd(const AdRequestInfo& requestInfo, Done onDone);
  // Requests an advert inside a screen and fills the request's `NativeAdView` with it. `onImpression` tells when to
  // show it. Each item can have one such advert at a time.
  static void RequestNativeAd(const AdRequestInfo& requestInfo, Done onImpression, Done onError = {});

  // The places at which adverts may be shown. The configuration can switch them off.
  bool doubleGift = true;
  bool luckyWheel = true;
  bool cinemaPreRoll = true;
  bool offlineGameStart = true;
  bool cinemaBanner = true;
  bool messageNativeAds = true;
  bool specialOfferNativeAds = true;
  bool onlineDoubleGift = true;
  bool clansAds = true;

  // The places for adverts in the game's screens, as indexes into `nativeBanner`. A place is registered when its screen
  // is first opened.
  enum Place { InGame, SelectGame, Exit, EndGame, PlaceCount };
  std::array<Ref<NativeBanner>, PlaceCount> nativeBanner;
  void NativeBannerAd(const std::string& adItemId, int addIndex);
  void HideNativeBanner(int index);

  // Reads the configuration, and starts the ad networks that it names.
  void Init();

  AdsManager();
  ~AdsManager() override;
  void Awake() override;
  static void Describe(Type& type) {}

 private:
  void LoadAdsConfigs();
  void ConfigVelorAds();
  // `onEnd` is called once, with the result or the error with which the video advert has ended.
  using OnEnd = std::function<void(bool wasEarned, const std::string& error)>;
  void RequestFilm(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnEnd onEnd);

  std::unique_ptr<VelorAds> ads_;
  // Video adverts that haven't ended yet, by the item for which they were requested.
  std::set<std::pair<AdItemCategoryType, std::string>> running_;
  // Adverts that are visible now, by the item for which they were requested.
  std::map<std::string, AdRequestResult> natives_;
};

}  // namespace veloria
