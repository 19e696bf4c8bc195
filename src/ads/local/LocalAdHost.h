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

// A made-up advert for the simulated ad networks. It advertises a page of the game itself.
struct AdCampaign {
  Words advertiser;
  Words title;
  Words description;
  Words button;
  std::string icon;
  std::string picture;  // the name of the large picture in this made-up advert, which is never cropped
  std::string film;     // the video that this made-up advert plays, from assets/films/fa or en; may be empty
  std::string opens;    // the function that a tap on the advert's button calls, such as "ShopManager.Open"
  // The name of the game's page that the advert is for; while that page is open, other adverts are preferred.
  std::string page;
  int level = 1;                // the level that a player needs before this made-up advert is of use to them
  bool isForChallenge = false;  // whether this made-up advert is of use only while the week's challenge runs

  bool IsOfUse() const;

  static const std::vector<AdCampaign>& All();
};

// Simulates the servers of all four ad networks, and plays their video adverts above everything else on the screen.
class LocalAdHost : public Component {
 public:
  static inline Ref<LocalAdHost> instance;
  // Creates the adapter through which the game uses a simulated ad network.
  static std::unique_ptr<IAdServiceProvider> MakeProvider(VelorAds& ads, const AdService& service);

  // The faults of ad networks that can be simulated. The preference "local_ads" chooses them for all networks, for one
  // network, or for one of its zones (places for adverts): "no-fill", "GoogleAdmob:late", "Adivery/adivery-spin:twice".
  // Several are separated by spaces. Without a choice, a network lacks adverts for the zones that the list of made-up
  // adverts leaves empty; "none" fills these, too.
  enum class Fault { None, NoFill, Late, ShowError, NeverReady, Twice, Instant };
  static Fault FaultOf(AdProviderType network, const std::string& zone = "");

  // Reports an event of a simulated advert to the game by calling `notification` in a later frame.
  void Tell(AdProviderType network, const std::string& zone, std::function<void()> notification);

  // A function that is called when a simulated advert was loaded or has failed. `error` is empty if it was loaded.
  using OnLoaded = std::function<void(const std::string& error)>;
  void Load(AdProviderType network, const std::string& zone, OnLoaded onLoaded);

  // The events of a video advert, in the order in which they come.
  struct Film {
    std::function<void()> onShown;
    std::function<void()> onClicked;
    std::function<void()> onWatched;  // called when the player closes the video advert after watching all of it
    std::function<void(bool wasWatched)> onClosed;
    std::function<void(const std::string& error)> onFailed;
  };
  void Play(AdProviderType network, const std::string& zone, Film film);

  // Shows a banner advert at an edge of the screen. The banner disappears when the returned pointer is released.
  std::shared_ptr<void> ShowBanner(BannerPosition position, std::function<void()> onClicked);

  // Chooses the advert to show: a different one each time, out of those whose pages the player can open now.
  const AdCampaign& NextCampaign();
  // Opens the page of the game for which an advert advertises.
  void Open(const AdCampaign& campaign);

  LocalAdHost();
  ~LocalAdHost() override;

 private:
  struct Networks;
  std::unique_ptr<Networks> networks_;
  Ref<AdFilm> playing_;
  std::size_t next_ = 0;
};

}  // namespace veloria
