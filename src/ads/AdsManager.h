#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>

#include "ads/sdk/AdRequestInfo.h"
#include "engine/Component.h"

namespace veloria {

class NativeBanner;
class VelorAds;
struct AdRequestResult;

// Requests adverts for the whole game. A request for a video advert never calls more than one of its callbacks, even if
// the ad network reports several results.
//
//   AdsManager::RequestVideoAd({.ItemId = "spin"}, [] { Turn(); }, [](const std::string&) { ShowBackKey(); });
class AdsManager : public Component {
 public:
  using Done = std::function<void()>;
  using Failed = std::function<void(const std::string& error)>;
  static inline Ref<AdsManager> instance;

  // Shows a video advert for which the player gets something. `onReward` is called if the video advert was watched to
  // its end. Otherwise `onError` gets "Skipped", "Closed" or the error. Both are called only when nothing covers the
  // game any more.
  static void RequestVideoAd(const AdRequestInfo& requestInfo, Done onReward, Failed onError);
  // Tells the player why they get nothing: they haven't watched the video advert to its end, or there is none. Can be
  // passed as `onError` by buttons that offer a video advert.
  static void TellOfNoReward(const std::string& error);
  // Shows a video advert between two screens, if there is one. `onDone` is called in any case.
  static void RequestInterstitialAd(const AdRequestInfo& requestInfo, Done onDone);
  // Requests a native advert, which appears inside a screen of the game. Its texts and pictures are put into the
  // objects that the request names in `NativeAdView`; `onImpression` is called when they can be shown. For each
  // `ItemId` there is one such advert at a time.
  static void RequestNativeAd(const AdRequestInfo& requestInfo, Done onImpression, Done onError = {});

  // For each place in the game that can show adverts, whether it does. The configuration can switch them off.
  bool doubleGift = true;
  bool luckyWheel = true;
  bool cinemaPreRoll = true;
  bool offlineGameStart = true;
  bool cinemaBanner = true;
  bool messageNativeAds = true;
  bool specialOfferNativeAds = true;
  bool onlineDoubleGift = true;
  bool clansAds = true;

  // The places in the game's screens that can hold an advert, as indexes into `nativeBanner`. The entry of a place is
  // null until its screen is opened for the first time.
  enum Place { InGame, SelectGame, Exit, EndGame, PlaceCount };
  std::array<Ref<NativeBanner>, PlaceCount> nativeBanner;
  void NativeBannerAd(const std::string& adItemId, int addIndex);
  void HideNativeBanner(int index);

  // Reads the configuration, and starts the ad networks that it names.
  void Init();

  AdsManager();
  ~AdsManager() override;
  void Awake() override;

 private:
  void LoadAdsConfigs();
  void ConfigVelorAds();
  // Called once when a video advert has ended: tells whether the player has earned the reward, and otherwise the error.
  using OnEnd = std::function<void(bool wasEarned, const std::string& error)>;
  void RequestFilm(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnEnd onEnd);

  std::unique_ptr<VelorAds> ads_;
  // The requests for video adverts that haven't ended yet, each with its kind and its `ItemId`.
  std::set<std::pair<AdItemCategoryType, std::string>> running_;
  // The adverts inside screens that are visible now, by the `ItemId` of their request.
  std::map<std::string, AdRequestResult> natives_;
};

}  // namespace veloria
