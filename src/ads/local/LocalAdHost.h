#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "ads/plugin/VelorAds.h"
#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class AdFilm;

// What an advert tells of; here places of the game itself.
struct AdCampaign {
  Words advertiser;
  Words title;
  Words description;
  Words button;
  std::string icon;     // pictures
  std::string picture;  // seen in full
  std::string film;     // a file; may be empty
  std::string opens;    // what a tap on its button calls, as in scene files
  std::string page;     // the page to which that leads
  int level = 1;        // from which on it is open

  bool IsOfUse() const;

  static const std::vector<AdCampaign>& All();
};

// Stands in for the servers and the films of all four ad networks. It lies over everything else of the main scene.
class LocalAdHost : public Component {
 public:
  static inline Ref<LocalAdHost> Instance;
  // Speaks with one network by its adapter.
  static std::unique_ptr<IAdServiceProvider> MakeProvider(VelorAds& ads, const AdService& service);

  // What may go wrong. The preference "local_ads" names it for all networks, one, or one of its zones:
  // "no-fill", "GoogleAdmob:late", "Adivery/adivery-spin:twice"; several are separated by spaces.
  enum class Fault { None, NoFill, Late, ShowError, NeverReady, Twice, Instant };
  static Fault FaultOf(AdProviderType network, const std::string& zone = "");

  // Notifies in a later frame.
  void Tell(AdProviderType network, const std::string& zone, std::function<void()> notification);

  using OnLoaded = std::function<void(const std::string& error)>;  // no error: it is there
  void Load(AdProviderType network, const std::string& zone, OnLoaded onLoaded);

  // The news of a film, in their order.
  struct Film {
    std::function<void()> onShown;
    std::function<void()> onClicked;
    std::function<void()> onWatched;  // to its end; told when it is closed
    std::function<void(bool wasWatched)> onClosed;
    std::function<void(const std::string& error)> onFailed;
  };
  void Play(AdProviderType network, const std::string& zone, Film film);

  // A strip at an edge, until the last reference to it is gone.
  std::shared_ptr<void> ShowBanner(BannerPosition position, std::function<void()> onClicked);

  // Each gets another campaign, of those that lead somewhere now.
  const AdCampaign& NextCampaign();
  // Goes to the place that an advert tells of.
  void Open(const AdCampaign& campaign);

  LocalAdHost();
  ~LocalAdHost() override;
  void Awake() override { Instance = this; }
  static void Describe(Type& type) {}

 private:
  struct Networks;
  std::unique_ptr<Networks> networks_;
  Ref<AdFilm> playing_;
  std::size_t next_ = 0;
};

}  // namespace veloria
