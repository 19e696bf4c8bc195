/*
 * Runs the four advert providers against scripted network libraries, and checks that the game
 * hears the same story from each of them. A test builds networks with `Make` or `All`, sends a
 * request with `Ask`, and then plays the network's part through `Script`. What the game hears
 * lands in `heard`, and what the library was asked to do lands in `calls`. The order matters: the
 * scripts store their callbacks when the provider calls them, so a request must come before `Load`
 * or `Refuse`, and an advert must be on show before `Show`, `Close` or `FailToShow`.
 */
#include <gmock/gmock.h>

#include "ads/plugin/providers/AdiveryProvider.h"
#include "ads/plugin/providers/GoogleAdmobProvider.h"
#include "ads/plugin/providers/TapsellProvider.h"
#include "ads/plugin/providers/VantorAdsProvider.h"
#include "tests/Device.h"
#include "tests/ads/plugin/Clock.h"

namespace veloria {
namespace {

using Kind = AdItemCategoryType;
using testing::ElementsAre;
using testing::IsEmpty;

// Replaces the program library of an advert network. `calls` lists what the game has asked the library to do; the tests
// use the same names for these calls with all four networks. With the functions below a test makes the network answer.
struct Script {
  // A `Network` owns its library through a pointer to `Script`, so deleting it must reach the
  // destructor of the derived type.
  virtual ~Script() = default;
  std::vector<std::string> calls;
  virtual void Load() = 0;    // lets the simulated advert network report that it has an advert
  virtual void Refuse() = 0;  // lets the simulated advert network report that it has no advert
  virtual void Show() = 0;    // lets the simulated advert network report that the player sees the advert
  // With `wasWatched` set, the player stayed to the end of the film. Without it, the player left
  // early.
  virtual void Close(bool wasWatched) = 0;
  virtual void FailToShow() = 0;
  // Does nothing unless a script overrides it. `ScriptedTapsell` does.
  virtual void Click() {}
};

// Splits an advert into two steps: the answer to the request goes through `success` or `failure`,
// and everything after that goes through the `listener` handed over when the advert is put on
// screen.
struct ScriptedTapsell : TapsellSdk, Script {
  void RequestAd(Kind, const std::string&, OnSuccess onSuccess, OnFailure onFailure) override {
    // Nothing is answered here. The callbacks are kept so that the test decides when the answer
    // comes, even after the time limit.
    success = onSuccess;
    failure = onFailure;
  }
  void ShowRewardedAd(const std::string&, Listener told) override { Shown("film", told); }
  void ShowInterstitialAd(const std::string&, Listener told) override { Shown("film", told); }
  void ShowBannerAd(const std::string&, BannerPosition position, Listener told) override {
    // The number of the position becomes part of the record, so that a test can check which corner
    // was asked for: `BottomLeft` gives "banner 4".
    Shown("banner " + std::to_string(static_cast<int>(position)), told);
  }
  void ShowNativeAd(const std::string&, const NativeAdView&, Listener told) override { Shown("native", told); }
  void DestroyBannerAd(const std::string& id) override { calls.push_back("destroy " + id); }
  void DestroyNativeAd(const std::string& id) override { calls.push_back("destroy " + id); }
  // Each advert put on screen replaces the listener of the one before, so later events reach the
  // newest advert.
  void Shown(const std::string& what, Listener told) {
    calls.push_back(what);
    listener = std::move(told);
  }
  void Load() override { success("response"); }
  void Refuse() override { failure("no fill"); }
  void Show() override { listener.onImpression(); }
  void Close(bool wasWatched) override {
    // The reward comes before the closing, and an advert may come without a reward callback, hence
    // the check.
    if (wasWatched && listener.onReward) listener.onReward();
    listener.onClose(wasWatched ? Completion::Completed : Completion::Skipped);
  }
  void FailToShow() override { listener.onShowFailure("broken"); }
  void Click() override { listener.onClick(); }
  OnSuccess success;
  OnFailure failure;
  Listener listener;
};

// Keeps weak pointers to the film and the banner, so that the provider alone decides how long they
// live. Their destructors write to `calls`, which is how a test sees that the provider has let go
// of an advert. The library must therefore outlive the provider.
struct ScriptedAdmob : AdmobSdk, Script {
  struct Film : FullScreenAd {
    explicit Film(ScriptedAdmob& sdk) : sdk(sdk) {}
    ~Film() override { sdk.calls.push_back("destroy film"); }
    bool CanShow() const override { return sdk.canShow; }
    void Show(std::function<void()> reward) override {
      sdk.calls.push_back("film");
      onReward = std::move(reward);
    }
    std::string ResponseId() const override { return "response"; }
    ScriptedAdmob& sdk;
    std::function<void()> onReward;
  };
  struct Banner : BannerView {
    explicit Banner(ScriptedAdmob& sdk) : sdk(sdk) {}
    ~Banner() override { sdk.calls.push_back("destroy banner"); }
    void Load() override {}
    void Show() override { sdk.calls.push_back("banner"); }
    ScriptedAdmob& sdk;
  };
  void Initialize(std::function<void(const std::vector<AdapterState>&)> onDone) override { ready = onDone; }
  void LoadRewardedAd(const std::string&, OnLoaded told) override { loaded = told; }
  void LoadInterstitialAd(const std::string&, OnLoaded told) override { loaded = told; }
  std::shared_ptr<BannerView> CreateBannerView(const std::string&, BannerPosition) override {
    const auto made = std::make_shared<Banner>(*this);
    banner = made;
    return made;
  }
  void Load() override {
    // A living banner takes the answer before any film does. The callback is copied before it is
    // called, because the provider may clear or replace the member, or drop the advert, while the
    // callback is still running.
    if (const auto view = banner.lock()) return std::function(view->onLoaded)();
    const auto made = std::make_shared<Film>(*this);
    // The film is noted before it is handed over, because the provider may put it on screen within
    // `loaded`. After this method returns, the film lives on only if the provider has kept it.
    film = made;
    loaded(made, {});
  }
  void Refuse() override {
    if (const auto view = banner.lock()) return std::function(view->onLoadFailed)("no fill");
    loaded(nullptr, "no fill");
  }
  void Show() override { Tell(&Film::onImpression); }
  void Close(bool wasWatched) override {
    // The reward is told first and the closing after it. If the provider drops the film on the
    // reward, `Tell` no longer finds it and does nothing.
    if (const auto ad = film.lock(); ad && wasWatched && ad->onReward) std::function(ad->onReward)();
    Tell(&Film::onClosed);
  }
  void FailToShow() override {
    if (const auto ad = film.lock()) std::function(ad->onFailed)("broken");
  }
  // Calls the callback that `what` points to, on a copy, as in `Load`. An expired film is passed
  // over. `ad.get()` is needed because a shared pointer has no `->*` operator.
  void Tell(std::function<void()> FullScreenAd::* what) {
    if (const auto ad = film.lock()) std::function(ad.get()->*what)();
  }
  std::function<void(const std::vector<AdapterState>&)> ready;
  OnLoaded loaded;
  std::weak_ptr<Film> film;
  std::weak_ptr<Banner> banner;
  bool canShow = true;
};

// Films report through one shared listener together with the name of a place, while banners and
// native adverts carry their own callbacks. `Load` and `Refuse` therefore first look whether `ad`
// is set.
struct ScriptedAdivery : AdiverySdk, Script {
  // Removes the callbacks of all adverts. A callback that refers to its own advert would keep that advert in memory for
  // ever.
  ~ScriptedAdivery() override {
    for (const auto& made : all) made->onShown = made->onClicked = nullptr, made->onError = nullptr;
  }
  template <typename Base>
  struct Made : Base {
    explicit Made(std::vector<std::string>& calls) : calls(calls) {}
    void Load() override {}
    void Destroy() override { calls.push_back("destroy"); }
    // Refers to the list of the library that made the advert, so the advert must not write to it
    // after that library is gone.
    std::vector<std::string>& calls;
  };
  struct MadeBanner : Made<Banner> {
    using Made::Made;
    void Show() override { calls.push_back("banner"); }
  };
  struct MadeNative : Made<Native> {
    using Made::Made;
    std::string Headline() const override { return ""; }
    std::string Advertiser() const override { return ""; }
    std::string Description() const override { return ""; }
    std::string CallToAction() const override { return ""; }
    Picture Icon() const override { return {}; }
    Picture MainImage() const override { return {}; }
    void RecordClick() override {}
  };
  void SetLogging(bool) override {}
  void Configure(const std::string& key) override { calls.push_back("configure " + key); }
  void AddListener(std::shared_ptr<Listener> told) override { listener = told; }
  // There is room for one listener, so this clears it whichever listener is passed in.
  void RemoveListener(const std::shared_ptr<Listener>&) override { listener = nullptr; }
  // Gives the same answer for every place. While it is false, a provider has to prepare a film and
  // wait for `Load`.
  bool IsLoaded(const std::string&) override { return isLoaded; }
  void Show(const std::string&) override { calls.push_back("film"); }
  void PrepareRewardedAd(const std::string&) override { Prepare(true); }
  void PrepareInterstitialAd(const std::string&) override { Prepare(false); }
  // Remembers which kind of film was asked for, since the later events pick the rewarded or the
  // other callback by it. A film that is shown without being prepared leaves the flag as it was,
  // which is true at the start.
  void Prepare(bool rewarded) {
    calls.push_back("prepare");
    isRewarded = rewarded;
  }
  std::shared_ptr<Banner> CreateBanner(const std::string&, bool isAtTop) override {
    calls.push_back(isAtTop ? "top" : "bottom");
    const auto banner = std::make_shared<MadeBanner>(calls);
    // `ad` is the newest view and is never reset, so after a banner or native advert this script
    // can no longer answer for a film with `Load` or `Refuse`. `all` keeps the older views alive
    // until the destructor has cleared their callbacks.
    all.push_back(ad = banner);
    return banner;
  }
  std::shared_ptr<Native> CreateNative(const std::string&) override {
    const auto native = std::make_shared<MadeNative>(calls);
    all.push_back(ad = native);
    return native;
  }
  void Load() override {
    if (ad) return ad->onShown();
    // First reports that an advert for another place in the game is ready. The game must ignore this report.
    Tell(&Listener::onRewardedLoaded, &Listener::onInterstitialLoaded, "elsewhere");
    Tell(&Listener::onRewardedLoaded, &Listener::onInterstitialLoaded);
  }
  void Refuse() override {
    if (ad) return ad->onError("no fill");
    // The provider may remove its listener inside the callback, which can destroy the listener
    // together with the function that is running. The copy survives that.
    if (listener) std::function(listener->onError)("zone", "no fill");
  }
  void Show() override { Tell(&Listener::onRewardedShown, &Listener::onInterstitialShown); }
  void Close(bool wasWatched) override {
    if (!listener) return;
    if (isRewarded) return std::function(listener->onRewardedClosed)("zone", wasWatched);
    std::function(listener->onInterstitialClosed)("zone");
  }
  void FailToShow() override {
    if (listener) std::function(listener->onError)("zone", "broken");
  }
  void Tell(OnPlacement Listener::* rewarded, OnPlacement Listener::* other, const char* place = "zone") {
    if (!listener) return;
    // Copies the callback for the same reason as `Refuse`, and skips one that was left empty.
    if (const OnPlacement tell = listener.get()->*(isRewarded ? rewarded : other)) tell(place);
  }
  std::shared_ptr<Listener> listener;
  std::shared_ptr<Ad> ad;
  std::vector<std::shared_ptr<Ad>> all;
  bool isLoaded = false;
  bool isRewarded = true;
};

// Banners have callbacks of their own, apart from those of films. These are never cleared, so once
// a banner has been requested, `Load` and `Refuse` answer for the banner and no longer for films.
struct ScriptedVantorAds : VantorAdsSdk, Script {
  bool IsSupported() override { return true; }
  bool IsInitialized() override { return isReady; }
  void SetDebugMode(bool) override {}
  void Initialize(const std::string& key, bool, VantorAdsInitializationWrapper) override {
    calls.push_back("configure " + key);
  }
  void Load(const std::string&, VantorAdsLoadWrapper told) override { loading = told; }
  void Show(const std::string&, VantorAdsShowWrapper told) override {
    calls.push_back("film");
    showing = told;
  }
  void SetBannerPosition(BannerPosition) override {}
  void LoadBanner(const std::string&, std::function<void()> onLoaded,
                  std::function<void(const std::string&)> onError) override {
    bannerLoaded = onLoaded;
    bannerFailed = onError;
  }
  void ShowBanner(const std::string&, std::function<void()>) override { calls.push_back("banner"); }
  // Hiding is how a banner is taken away here, so it is recorded under the same word as with the
  // other networks.
  void HideBanner(bool) override { calls.push_back("destroy"); }
  void Load() override { bannerLoaded ? bannerLoaded() : loading.onAdLoaded("zone"); }
  void Refuse() override {
    bannerFailed ? bannerFailed("no fill") : loading.onAdFailedToLoad("zone", "NO_FILL", "none");
  }
  void Show() override { showing.onShowStart("zone"); }
  void Close(bool wasWatched) override {
    // A film that was left early is reported as `Unknown`. The provider still has to turn this
    // into "skipped" for a rewarded film.
    showing.onShowComplete("zone", wasWatched ? VantorAdsCompletion::Completed : VantorAdsCompletion::Unknown);
  }
  void FailToShow() override { showing.onShowFailure("zone", "INTERNAL", "broken"); }
  bool isReady = true;
  VantorAdsLoadWrapper loading;
  VantorAdsShowWrapper showing;
  std::function<void()> bannerLoaded;
  std::function<void(const std::string&)> bannerFailed;
};

// Tests of the connections to advert networks. The tests decide what the networks answer, and compare what the game is
// told about the adverts.
class Providers : public Device {
 protected:
  // Members are destroyed in reverse order, so the provider goes first, while the library that it
  // was given by reference still exists.
  struct Network {
    std::unique_ptr<Script> script;
    std::unique_ptr<IAdServiceProvider> provider;
    AdProviderType type;
  };

  Providers() {
    VelorAdsSettings settings;
    using enum AdProviderType;
    AdItem item{.id = "item"};
    for (const auto type : {TapsellMediation, GoogleAdmob, Adivery, VantorAds}) {
      item.adItemProviders.push_back({.providerType = type, .androidId = "zone"});
    }
    // All four kinds of advert share the same two items: "item", which has a place called "zone"
    // at each network, and "nowhere", which has no place at any.
    settings.rewardedVideoAdsConfig = settings.interstitialAdsConfig = settings.bannerAdsConfig =
        settings.nativeBannerAdsConfig = {item, {.id = "nowhere"}};
    ads = std::make_unique<VelorAds>(settings, VelorAds::MakeProvider(), Object::Create("clock").Add<Clock>());
  }

  // Builds a provider on a fresh scripted library, with a time limit of 5 for each kind of advert.
  template <typename Provider, typename Sdk>
  Network Make(AdProviderType type) {
    auto sdk = std::make_unique<Sdk>();
    const AdService row{.providerType = type,
                        .serviceAppAndroidKey = "key",
                        .rewardAdTimeOut = 5,
                        .interstitialAdTimeOut = 5,
                        .bannerAdTimeOut = 5,
                        .nativeAdTimeOut = 5};
    auto provider = std::make_unique<Provider>(*ads, row, *sdk);
    // AdMob refuses requests until its library has reported that it is ready, so this is done
    // before any test asks for an advert.
    if constexpr (std::is_same_v<Sdk, ScriptedAdmob>) sdk->ready({});
    // Drops what was recorded during the setup, such as "configure key", so that tests can compare
    // the whole list.
    sdk->calls.clear();
    // Moving the pointers doesn't move the library itself, so the reference held by the provider
    // stays valid.
    return {std::move(sdk), std::move(provider), type};
  }
  std::vector<Network> All() {
    std::vector<Network> all;
    all.push_back(Make<TapsellProvider, ScriptedTapsell>(AdProviderType::TapsellMediation));
    all.push_back(Make<GoogleAdmobProvider, ScriptedAdmob>(AdProviderType::GoogleAdmob));
    all.push_back(Make<AdiveryProvider, ScriptedAdivery>(AdProviderType::Adivery));
    all.push_back(Make<VantorAdsProvider, ScriptedVantorAds>(AdProviderType::VantorAds));
    return all;
  }

  // Sends one request and writes down results and errors in the same list, in the order in which
  // they arrive. The list is emptied first, but the callbacks stay in use after this returns, so
  // an answer to an earlier request would also land in it.
  void Ask(Network& network, Kind kind, AdRequestInfo info = {.ItemId = "item"}) {
    heard.clear();
    const auto onResult = [this](const AdRequestResult& result) {
      // The words are looked up by the number of the status, so their order must follow
      // `AdStatus`. A number beyond the last word makes `at` throw.
      constexpr std::array names = {"none", "seen", "clicked", "reward", "skipped", "closed", "unknown"};
      heard.emplace_back(names.at(static_cast<std::size_t>(result.AdStatus)));
      // Kept because `DestroyBannerAd` takes the result of the impression.
      last = result;
    };
    network.provider->Request(kind, info, onResult, [this](const AdError& error) { heard.push_back(error.Error); });
  }

  std::unique_ptr<VelorAds> ads;
  std::vector<std::string> heard;
  AdRequestResult last;
};

// The cases run one after another on the same provider, so each also needs the zone to be free
// again after the film before it. A watched rewarded film ends with "reward" alone, without a
// "closed" after it, and an interstitial ends with "closed" whether it was watched or not.
TEST_F(Providers, FilmsEndAlikeAtEveryNetwork) {
  struct Case {
    Kind kind;
    bool wasWatched;
    std::vector<std::string> heard;
  };
  const Case cases[] = {{Kind::RewardVideo, true, {"seen", "reward"}},
                        {Kind::RewardVideo, false, {"seen", "skipped"}},
                        {Kind::Interstitial, true, {"seen", "closed"}},
                        {Kind::Interstitial, false, {"seen", "closed"}}};
  for (Network& network : All()) {
    for (const Case& expected : cases) {
      SCOPED_TRACE(NameOf(network.type));
      Ask(network, expected.kind);
      network.script->Load();
      network.script->Show();
      network.script->Close(expected.wasWatched);
      EXPECT_EQ(heard, expected.heard);
    }
  }
}

// Tries a refusal, a failure on screen and a late answer in turn. The next `Ask` proves that the
// zone was freed: a busy zone ignores the request, and `heard` would then stay empty.
TEST_F(Providers, WhatGoesWrongIsToldOnceAndFreesTheZone) {
  for (Network& network : All()) {
    SCOPED_TRACE(NameOf(network.type));
    for (const Kind kind : {Kind::RewardVideo, Kind::Interstitial}) {
      Ask(network, kind);
      network.script->Refuse();
      EXPECT_EQ(heard.size(), 1u);

      Ask(network, kind);
      network.script->Load();
      network.script->FailToShow();
      EXPECT_THAT(heard, ElementsAre(testing::HasSubstr("broken")));

      // An advert that the network has loaded only after the time limit isn't shown.
      Ask(network, kind);
      // Goes just past the limit of 5 that `Make` sets.
      Run(5.2);
      // The failed film before this has left a "film" in the list, which would spoil the check
      // below.
      network.script->calls.clear();
      network.script->Load();
      EXPECT_THAT(heard, ElementsAre(testing::EndsWith("Ad Timeout")));
      EXPECT_THAT(network.script->calls, testing::Not(testing::Contains("film")));
    }
  }
}

TEST_F(Providers, SomeRequestsNeverReachTheNetwork) {
  for (Network& network : All()) {
    const std::string name = NameOf(network.type);
    SCOPED_TRACE(name);
    Ask(network, Kind::RewardVideo, {.ItemId = "nowhere"});
    EXPECT_THAT(heard, ElementsAre("adItemId nowhere NotFound!"));
    // The request allows no network but `Disabled`, so the provider finds itself left out and says
    // so by name.
    Ask(network, Kind::RewardVideo, {.ItemId = "item", .ProviderTypes = {{AdProviderType::Disabled}}});
    EXPECT_THAT(heard, ElementsAre("adItemId item Provider [" + name + "] is not Valid!"));

    Ask(network, Kind::RewardVideo);
    // The advert network is still looking for an advert for the first request, so it ignores this second one.
    Ask(network, Kind::RewardVideo);
    // The first request is never answered, and the second brings neither a result nor an error.
    EXPECT_THAT(heard, IsEmpty());
  }
}

// AdMob and VantorAds answer with one error before `OnBeforeRequest` is raised. The other two
// raise it once and then wait for the network, so nothing has been heard yet.
TEST_F(Providers, NativeAdsAreRefusedWhereThereAreNone) {
  int begun = 0;
  ads->OnBeforeRequest.Add([&](const AdEvent&) { ++begun; });
  for (Network& network : All()) {
    const bool hasNone = network.type == AdProviderType::GoogleAdmob || network.type == AdProviderType::VantorAds;
    begun = 0;
    Ask(network, Kind::NativeBanner);
    EXPECT_EQ(begun, hasNone ? 0 : 1);
    EXPECT_EQ(heard.size(), hasNone ? 1u : 0u);
  }
}

TEST_F(Providers, ABannerGoesWithTheResultOfItsImpression) {
  for (Network& network : All()) {
    SCOPED_TRACE(NameOf(network.type));
    Ask(network, Kind::Banner, {.ItemId = "item", .Position = BannerPosition::TopRight});
    network.script->Load();
    // For Tapsell, loading only brings the advert, and the impression comes as a separate event.
    // The other three count a banner as seen once it is loaded.
    if (network.type == AdProviderType::TapsellMediation) network.script->Show();
    EXPECT_THAT(heard, ElementsAre("seen"));
    network.provider->DestroyBannerAd(last);
    // Tapsell and AdMob write more after "destroy", so only the start is compared.
    EXPECT_THAT(network.script->calls.back(), testing::StartsWith("destroy"));
  }
}

TEST_F(Providers, TapsellSaysWhyItCannotShow) {
  Network tapsell = Make<TapsellProvider, ScriptedTapsell>(AdProviderType::TapsellMediation);
  Ask(tapsell, Kind::Banner);
  tapsell.script->Refuse();
  // The network's own reason, "no fill", is replaced by this text, whereas a failure on screen
  // further down passes on "broken" unchanged.
  EXPECT_THAT(heard, ElementsAre("RequestBannerAd Failed"));
  Ask(tapsell, Kind::Banner, {.ItemId = "item", .Position = BannerPosition::BottomLeft});
  tapsell.script->Load();
  EXPECT_THAT(tapsell.script->calls, ElementsAre("banner 4"));
  tapsell.script->FailToShow();
  EXPECT_THAT(heard, ElementsAre("broken"));
  Ask(tapsell, Kind::Interstitial);
  tapsell.script->Load();
  tapsell.script->Show();
  // The game isn't told about this tap on the advert, because it already knows that the advert was seen.
  tapsell.script->Click();
  EXPECT_THAT(heard, ElementsAre("seen"));
}

TEST_F(Providers, AdmobHasToBeReady) {
  // Declared before the network so that it is destroyed after it: adverts that the provider still
  // holds write to `calls` as they go. The network gets no script, since it doesn't own this
  // library.
  ScriptedAdmob sdk;
  Network admob{nullptr,
                std::make_unique<GoogleAdmobProvider>(
                    *ads, AdService{.providerType = AdProviderType::GoogleAdmob, .rewardAdTimeOut = 5}, sdk),
                AdProviderType::GoogleAdmob};
  Ask(admob, Kind::RewardVideo);
  EXPECT_THAT(heard, ElementsAre("Provider [GoogleAdmob] is not initialized!"));
  // One adapter that isn't ready doesn't hold AdMob back: the next request does reach the library.
  sdk.ready({{"adapter", true}, {"other", false}});
  sdk.canShow = false;
  Ask(admob, Kind::RewardVideo);
  sdk.Load();
  EXPECT_THAT(heard, ElementsAre("Ad Not Ready"));
  // The script's own pointer is weak, so this shows that the provider hasn't kept the film it
  // couldn't show.
  EXPECT_TRUE(sdk.film.expired());

  Ask(admob, Kind::Banner);
  sdk.Load();
  sdk.calls.clear();
  Ask(admob, Kind::Banner);
  // A new request takes the old banner away at once. The new one isn't loaded yet, so no "banner"
  // follows.
  EXPECT_THAT(sdk.calls, ElementsAre("destroy banner"));
}

TEST_F(Providers, AdiveryShowsWhatIsLoadedAlready) {
  Network adivery = Make<AdiveryProvider, ScriptedAdivery>(AdProviderType::Adivery);
  auto& sdk = dynamic_cast<ScriptedAdivery&>(*adivery.script);
  sdk.isLoaded = true;
  Ask(adivery, Kind::RewardVideo);
  // There is no "prepare" before it: a film that is loaded already goes straight on screen.
  EXPECT_THAT(sdk.calls, ElementsAre("film"));
  sdk.FailToShow();
  // After a failure the provider takes its listener back.
  EXPECT_FALSE(sdk.listener);
  sdk.calls.clear();
  for (const auto position : {BannerPosition::TopRight, BannerPosition::BottomLeft}) {
    Ask(adivery, Kind::Banner, {.ItemId = "item", .Position = position});
    sdk.Load();
  }
  // Only the upper or lower edge counts here: `TopRight` becomes "top" and `BottomLeft` becomes
  // "bottom". Each banner is put on screen after it has loaded.
  EXPECT_THAT(sdk.calls, ElementsAre("top", "banner", "bottom", "banner"));
}

// Unlike a film, a banner that loads after the time limit is still shown, so the same request is
// heard twice: first as an error and then as seen.
TEST_F(Providers, ABannerOfVantorAdsMayComeLate) {
  Network vantor = Make<VantorAdsProvider, ScriptedVantorAds>(AdProviderType::VantorAds);
  Ask(vantor, Kind::Banner);
  Run(5.2);
  vantor.script->Load();
  EXPECT_THAT(heard, ElementsAre("RequestBannerAd Timeout", "seen"));
}

}  // namespace
}  // namespace veloria
