/*
 * Simulates the Adivery network on top of `LocalAdHost`. Full-screen adverts go through `Prepare`
 * and then `Show`, and their events reach all listeners through `TellAll`. Banners and native
 * adverts are objects with callbacks of their own, owned by whoever created them, while `ads_`
 * only watches them so that the destructor can clear up.
 */
#include "ads/local/LocalAdivery.h"

#include "ads/local/LocalNative.h"

namespace veloria {

namespace {

constexpr AdProviderType adivery = AdProviderType::Adivery;

class LocalBanner : public AdiverySdk::Banner, public std::enable_shared_from_this<LocalBanner> {
 public:
  LocalBanner(LocalAdHost& host, std::string zone, bool isAtTop)
      : host_(host), zone_(std::move(zone)), position_(isAtTop ? BannerPosition::Top : BannerPosition::Bottom) {}

  void Load() override {
    // Keeps the banner alive until the host answers. This works only for a banner owned by a
    // `shared_ptr`, as `CreateBanner` makes it.
    host_.Load(adivery, zone_, [self = shared_from_this()](const std::string& error) {
      // Copies the banner's callback before calling it, because the callback may destroy the banner.
      if (const auto tell = self->onShown; tell && error.empty()) return tell();
      if (const auto tell = self->onError; tell && !error.empty()) {
        tell(error);
        self->Destroy();
      }
    });
  }
  void Show() override {
    strip_ = host_.ShowBanner(position_, [this] { host_.Tell(adivery, zone_, onClicked); });
  }
  void Destroy() override {
    // The callbacks may own the banner, and clearing them breaks that circle.
    onShown = onClicked = nullptr;
    onError = nullptr;
    strip_.reset();
  }

 private:
  LocalAdHost& host_;
  const std::string zone_;
  const BannerPosition position_;
  std::shared_ptr<void> strip_;
};

}  // namespace

// Destroys all banners and native adverts that are left, because their own callbacks would otherwise keep them alive.
LocalAdivery::~LocalAdivery() {
  for (const std::weak_ptr<Ad>& ad : ads_) {
    if (const auto alive = ad.lock()) alive->Destroy();
  }
}

// `Args` is deduced from the member alone, so the arguments only have to convert to its parameter
// types.
template <typename... Args>
void LocalAdivery::TellAll(std::function<void(Args...)> Listener::* member, std::type_identity_t<Args>... args) {
  // Loops over a copy of the list of listeners, because a listener may remove itself from the list while it is called.
  for (const std::shared_ptr<Listener>& listener : std::vector(listeners_)) {
    // A listener may leave callbacks unset.
    if (const auto tell = listener.get()->*member) tell(args...);
  }
}

void LocalAdivery::Prepare(const std::string& placement, bool isRewarded) {
  // Remembered because `Show` gets only the placement, but must choose between two sets of events.
  isRewarded_[placement] = isRewarded;
  host_.Load(adivery, placement, [this, placement, isRewarded](const std::string& error) {
    if (!error.empty()) return TellAll(&Listener::onError, placement, error);
    // Comes before the listeners are told. If one of them calls `Show` at once, the mark is
    // removed and stays removed.
    loaded_.insert(placement);
    TellAll(isRewarded ? &Listener::onRewardedLoaded : &Listener::onInterstitialLoaded, placement);
  });
}

void LocalAdivery::Show(const std::string& placement) {
  // A loaded advert is good for one showing, after which the placement must be prepared again.
  loaded_.erase(placement);
  // A placement that was never prepared counts as not rewarded.
  const bool isRewarded = isRewarded_[placement];
  const auto told = [this, placement](OnPlacement Listener::* member) {
    return [this, placement, member] { TellAll(member, placement); };
  };
  const auto onClosed = [this, placement, isRewarded](bool wasWatched) {
    // A rewarded advert reports with its closing whether it was watched, so `onWatched` stays
    // empty below.
    if (isRewarded) return TellAll(&Listener::onRewardedClosed, placement, wasWatched);
    TellAll(&Listener::onInterstitialClosed, placement);
  };
  host_.Play(
      adivery, placement,
      {.onShown = told(isRewarded ? &Listener::onRewardedShown : &Listener::onInterstitialShown),
       .onClicked = told(isRewarded ? &Listener::onRewardedClicked : &Listener::onInterstitialClicked),
       .onWatched = {},
       .onClosed = onClosed,
       .onFailed = [this, placement](const std::string& error) { TellAll(&Listener::onError, placement, error); }});
}

std::shared_ptr<AdiverySdk::Banner> LocalAdivery::CreateBanner(const std::string& placement, bool isAtTop) {
  const auto banner = std::make_shared<LocalBanner>(host_, placement, isAtTop);
  // Drops the entries of adverts that no longer exist, so that the list doesn't grow with each new
  // banner.
  std::erase_if(ads_, [](const auto& ad) { return ad.expired(); });
  ads_.push_back(banner);
  return banner;
}

std::shared_ptr<AdiverySdk::Native> LocalAdivery::CreateNative(const std::string& placement) {
  const auto native = std::make_shared<LocalNative>(host_, adivery, placement);
  std::erase_if(ads_, [](const auto& ad) { return ad.expired(); });
  ads_.push_back(native);
  return native;
}

}  // namespace veloria
