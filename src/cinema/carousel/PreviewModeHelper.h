#pragma once

#include "ads/SpecialOfferAds.h"
#include "cinema/CinemaFeed.h"

namespace veloria {

class CinemaSnapScroll;
class PreviewHelper;

// The advert in the cinema's carousel. While it is hidden, the carousel skips it.
class AdsHelper : public SpecialOfferAds {
 public:
  void OnEnable() override;
  void OnDisable() override;
};

// The carousel at the top of the cinema's page: cards with pictures and films, and an advert among them.
class PreviewModeHelper : public Component {
 public:
  Ref<PreviewHelper> card;  // the template from which the carousel's cards are made
  Ref<Object> cards;
  Ref<AdsHelper> advert;
  Ref<CinemaSnapScroll> scroll;

  void Init(const std::vector<CinemaFeed::Item>& items);
  // Updates the carousel's cards when the cinema's content was loaded again. Their films are different if the player
  // has changed the language.
  void Renew(const std::vector<CinemaFeed::Item>& items);
  // Requests an advert, which appears in the carousel when it has loaded.
  void NativeBannerAd();

  static void Describe(Type& type);
};

}  // namespace veloria
