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

// An advert that the simulated ad networks show. It advertises a page of the game itself.
struct AdCampaign {
  Words advertiser;
  Words title;
  Words description;
  Words button;
  std::string icon;     // the name of the advert's small picture
  std::string picture;  // the name of the advert's large picture, which is never cropped
  std::string film;     // the name of the advert's video; may be empty
  std::string opens;    // the function that is called when the advert's button is tapped, written as in scene files
  std::string page;     // the name of the page to which `opens` leads
  int level = 1;        // the player's level from which that page can be opened

  bool IsOfUse() const;

  static const std::vector<AdCampaign>& All();
};

// Simulates the servers and video adverts of all four ad networks. The videos lie above everything else in the main
// scene.
class LocalAdHost : public Component {
 public:
  static inline Ref<LocalAdHost> Instance;
  // Creates the adapter through which the game uses a simulated ad network.
  static std::unique_ptr<IAdServiceProvider> MakeProvider(VelorAds& ads, const AdService& service);

  // Faults that can be simulated. The preference "local_ads" names a fault for all networks, for one network, or for
  // one of its zones: "no-fill", "GoogleAdmob:late", "Adivery/adivery-spin:twice". Several are separated by spaces.
  enum class Fault { None, NoFill, Late, ShowError, NeverReady, Twice, Instant };
  static Fault FaultOf(AdProviderType network, const std::string& zone = "");

  // Calls `notification` in a later frame of the game.
  void Tell(AdProviderType network, const std::string& zone, std::function<void()> notification);

  using OnLoaded = std::function<void(const std::string& error)>;  // gets an empty text if the advert was loaded
  void Load(AdProviderType network, const std::string& zone, OnLoaded onLoaded);

  // The events of a video advert, in the order in which they come.
  struct Film {
    std::function<void()> onShown;
    std::function<void()> onClicked;
    std::function<void()> onWatched;  // called when the video advert is closed, if the player has watched it to its end
    std::function<void(bool wasWatched)> onClosed;
    std::function<void(const std::string& error)> onFailed;
  };
  void Play(AdProviderType network, const std::string& zone, Film film);

  // Shows a banner at an edge of the screen, until the last reference to the banner is gone.
  std::shared_ptr<void> ShowBanner(BannerPosition position, std::function<void()> onClicked);

  // Chooses the advert to show: a different one each time, out of those whose pages the player can open now.
  const AdCampaign& NextCampaign();
  // Opens the page of the game for which an advert advertises.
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
