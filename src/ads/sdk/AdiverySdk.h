#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/draw/Picture.h"

namespace veloria {

// The functions of the ad network Adivery that the game uses. Its callbacks always run on the main thread, and never
// before the function that causes them has returned.
class AdiverySdk {
 public:
  using OnPlacement = std::function<void(const std::string& placement)>;

  // Callbacks for the events of all video adverts of the ad network Adivery. Each event names the advert's place.
  struct Listener {
    OnPlacement onRewardedLoaded;
    OnPlacement onRewardedShown;
    OnPlacement onRewardedClicked;
    std::function<void(const std::string& placement, bool isRewarded)> onRewardedClosed;
    OnPlacement onInterstitialLoaded;
    OnPlacement onInterstitialShown;
    OnPlacement onInterstitialClicked;
    OnPlacement onInterstitialClosed;
    std::function<void(const std::string& placement, const std::string& reason)> onError;
  };

  // A banner or a native advert. Once this object is destroyed, it reports nothing.
  class Ad {
   public:
    virtual ~Ad() = default;
    std::function<void()> onShown;  // called when the banner or native advert has been loaded and can be shown
    std::function<void()> onClicked;
    std::function<void(const std::string& reason)> onError;
    virtual void Load() = 0;
    virtual void Destroy() = 0;
  };
  class Banner : public Ad {
   public:
    virtual void Show() = 0;
  };
  class Native : public Ad, public std::enable_shared_from_this<Native> {
   public:
    virtual std::string Headline() const = 0;
    virtual std::string Advertiser() const = 0;
    virtual std::string Description() const = 0;
    virtual std::string CallToAction() const = 0;
    virtual Picture Icon() const = 0;
    virtual Picture MainImage() const = 0;
    virtual void RecordClick() = 0;
  };

  virtual ~AdiverySdk() = default;
  virtual void SetLogging(bool isOn) = 0;
  virtual void Configure(const std::string& appKey) = 0;
  virtual void AddListener(std::shared_ptr<Listener> listener) = 0;
  virtual void RemoveListener(const std::shared_ptr<Listener>& listener) = 0;
  virtual bool IsLoaded(const std::string& placement) = 0;
  virtual void Show(const std::string& placement) = 0;
  virtual void PrepareRewardedAd(const std::string& placement) = 0;
  virtual void PrepareInterstitialAd(const std::string& placement) = 0;
  // Creates a banner at the upper or the lower edge of the screen. This ad network can't show banners anywhere else.
  virtual std::shared_ptr<Banner> CreateBanner(const std::string& placement, bool isAtTop) = 0;
  virtual std::shared_ptr<Native> CreateNative(const std::string& placement) = 0;
};

}  // namespace veloria
