/*
 * Plays the part of the AdMob SDK by passing work to LocalAdHost and turning its answers into SDK
 * callbacks. Load gives the caller an AdmobFilm once the host reports no error, while
 * CreateBannerView gives an AdmobBanner at once, which is then loaded and shown by separate calls.
 * The events of both reach the caller only while the advert still exists.
 */
#include "ads/local/LocalAdmob.h"

#include "ads/local/LocalAdHost.h"

namespace veloria {

namespace {

constexpr AdProviderType admob = AdProviderType::GoogleAdmob;
using Fault = LocalAdHost::Fault;

// Returns a function that calls one of an advert's callbacks if the advert still exists. The callback is copied first,
// because it may destroy the advert.
template <typename Ad, typename... Args>
auto Teller(const std::shared_ptr<Ad>& ad, std::function<void(Args...)> Ad::* member) {
  // The member is read when the event comes, so a callback that is set or replaced after this
  // point still counts.
  return [ad = std::weak_ptr(ad), member](auto... args) {
    const auto alive = ad.lock();
    if (!alive) return;
    if (const auto tell = alive.get()->*member) tell(args...);
  };
}

class AdmobFilm : public AdmobSdk::FullScreenAd, public std::enable_shared_from_this<AdmobFilm> {
 public:
  AdmobFilm(LocalAdHost& host, std::string unitId) : host_(host), unitId_(std::move(unitId)) {}

  bool CanShow() const override { return LocalAdHost::FaultOf(admob, unitId_) != Fault::NeverReady; }
  std::string ResponseId() const override { return "admob-" + unitId_; }
  void Show(std::function<void()> onReward) override {
    // Teller deduces its type from both arguments, so this pointer needs the base type that
    // declares the callbacks.
    const std::shared_ptr<FullScreenAd> self = shared_from_this();
    // The reward callback is an argument and not a member of the advert, so Teller can't guard it.
    // An empty one stays empty, because a wrapper around it would throw when called.
    const auto alive = [self = std::weak_ptr(self)](std::function<void()> tell) -> std::function<void()> {
      if (!tell) return nullptr;
      return [self, tell] {
        if (const auto held = self.lock()) tell();
      };
    };
    host_.Play(admob, unitId_,
               {.onShown = Teller(self, &FullScreenAd::onImpression),
                .onClicked = Teller(self, &FullScreenAd::onClicked),
                .onWatched = alive(std::move(onReward)),
                .onClosed = [tell = Teller(self, &FullScreenAd::onClosed)](bool) { tell(); },
                .onFailed = Teller(self, &FullScreenAd::onFailed)});
  }

 private:
  LocalAdHost& host_;
  const std::string unitId_;
};

class AdmobBanner : public AdmobSdk::BannerView, public std::enable_shared_from_this<AdmobBanner> {
 public:
  AdmobBanner(LocalAdHost& host, std::string unitId, BannerPosition position)
      : host_(host), unitId_(std::move(unitId)), position_(position) {}

  void Load() override {
    const std::shared_ptr<BannerView> self = shared_from_this();
    host_.Load(admob, unitId_,
               [onLoaded = Teller(self, &BannerView::onLoaded), onFailed = Teller(self, &BannerView::onLoadFailed)](
                   const std::string& error) { error.empty() ? onLoaded() : onFailed(error); });
  }
  void Show() override {
    const std::shared_ptr<BannerView> self = shared_from_this();
    // The click handler holds a plain `this`, so it relies on the strip being gone once this
    // object is.
    strip_ = host_.ShowBanner(
        position_, [this, tell = Teller(self, &BannerView::onClicked)] { host_.Tell(admob, unitId_, tell); });
  }

 private:
  LocalAdHost& host_;
  const std::string unitId_;
  const BannerPosition position_;
  std::shared_ptr<void> strip_;
};

}  // namespace

void LocalAdmob::Initialize(std::function<void(const std::vector<AdapterState>&)> onDone) {
  // The error is ignored, so a failure in the host still reports a ready adapter.
  host_.Load(admob, "", [onDone](const std::string&) { onDone({{"local", true}}); });
}

void LocalAdmob::Load(const std::string& unitId, OnLoaded onLoaded) {
  const auto give = [this, unitId, onLoaded](const std::string& error) {
    if (error.empty()) return onLoaded(std::make_shared<AdmobFilm>(host_, unitId), {});
    onLoaded(nullptr, error);
  };
  host_.Load(admob, unitId, give);
}

std::shared_ptr<AdmobSdk::BannerView> LocalAdmob::CreateBannerView(const std::string& unitId, BannerPosition position) {
  // Load and Show use shared_from_this, which throws unless a shared_ptr owns the object.
  return std::make_shared<AdmobBanner>(host_, unitId, position);
}

}  // namespace veloria
