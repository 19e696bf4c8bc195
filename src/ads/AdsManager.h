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

// The game's side of all adverts. Whoever asks for one hears one end, once, whatever the networks do.
//
//   AdsManager::RequestVideoAd({.ItemId = "spin"}, [] { Turn(); }, [](const std::string&) { ShowBackKey(); });
class AdsManager : public Component {
 public:
  using Done = std::function<void()>;
  using Failed = std::function<void(const std::string& error)>;
  static inline Ref<AdsManager> Instance;

  // A film that is paid for: `onReward` when it was watched to its end, else `onError` with "Skipped", "Closed" or what
  // went wrong. Both are heard when nothing covers the game any more.
  static void RequestVideoAd(const AdRequestInfo& requestInfo, Done onReward, Failed onError);
  // An `onError` for keys that promise a film.
  static void TellOfNoFilm(const std::string& error);
  // A film between two screens: `onDone` with or without it.
  static void RequestInterstitialAd(const AdRequestInfo& requestInfo, Done onDone);
  // An advert inside a screen: fills the request's `NativeAdView`. `onImpression` is when to show it. An item has one
  // such advert at a time.
  static void RequestNativeAd(const AdRequestInfo& requestInfo, Done onImpression, Done onError = {});

  // Where adverts may be; the configuration turns them off.
  bool doubleGift = true;
  bool luckyWheel = true;
  bool cinemaPreRoll = true;
  bool offlineGameStart = true;
  bool cinemaBanner = true;
  bool messageNativeAds = true;
  bool specialOfferNativeAds = true;
  bool onlineDoubleGift = true;
  bool clansAds = true;

  // The screens' own places for adverts, by number. A place joins when its screen is first opened.
  enum Place { InGame, SelectGame, Exit, EndGame, PlaceCount };
  std::array<Ref<NativeBanner>, PlaceCount> nativeBanner;
  void NativeBannerAd(const std::string& adItemId, int addIndex);
  void HideNativeBanner(int index);

  // Reads the configuration, and starts the networks that it names.
  void Init();

  AdsManager();
  ~AdsManager() override;
  void Awake() override;
  static void Describe(Type& type) {}

 private:
  void LoadAdsConfigs();
  void ConfigVelorAds();
  // `onEnd` gets the status or the error with which the film ended, once.
  using OnEnd = std::function<void(bool wasEarned, const std::string& error)>;
  void RequestFilm(AdItemCategoryType kind, const AdRequestInfo& requestInfo, OnEnd onEnd);

  std::unique_ptr<VelorAds> ads_;
  std::set<std::pair<AdItemCategoryType, std::string>> running_;  // films that have yet to end, by item
  std::map<std::string, AdRequestResult> natives_;                // what is seen, by item
};

}  // namespace veloria
