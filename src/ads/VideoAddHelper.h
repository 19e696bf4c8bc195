#pragma once

#include <vector>

#include "ads/plugin/AdProviderType.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "progression/GiftType.h"

namespace veloria {

// What the game offers for a watched film.
class VideoAddHelper : public Component {
 public:
  static inline Ref<VideoAddHelper> Instance;

  // --- The wheel of fortune ---
  // Offers to double a prize, then passes it on by `SaveGift`, which pays it. A golden spin's is passed on at once.
  void ShowPopupAds(int giftAmount, GiftType giftType, bool isGoldenSpinState);
  Event<GiftType, int> SaveGift;
  // A prize whose question was open when the game was killed: passed on as it is, as soon as somebody pays it. Call it
  // after adding a listener to `SaveGift`.
  void PassOnKeptGift();

  // --- The clans' screen ---
  // Takes over the object with the advert's place, and hides it until there is one.
  void SetClansAds(Ref<Object> clansAdsObj);
  void ClansNativeBannerAd();

  // --- The shop: who may show the films that unlock something ---
  std::vector<AdProviderType> avatarsAdProviderTypes;
  std::vector<AdProviderType> backCardsAdProviderTypes;
  std::vector<AdProviderType> frontCardsAdProviderTypes;
  std::vector<AdProviderType> dicesAdProviderTypes;

  void Awake() override { Instance = this; }
  static void Describe(Type& type) {}

 private:
  Ref<Object> clansAdsParent_;
};

}  // namespace veloria
