#pragma once

#include "ads/SpecialOfferAds.h"
#include "cinema/CinemaFeed.h"

namespace veloria {

class CinemaSnapScroll;
class PreviewHelper;

// The carousel's advert. Hidden, it is no stop.
class AdsHelper : public SpecialOfferAds {
 public:
  void OnEnable() override;
  void OnDisable() override;
};

// The previews at the top of the page, with an advert among them.
class PreviewModeHelper : public Component {
 public:
  Ref<PreviewHelper> card;  // the template
  Ref<Object> cards;
  Ref<AdsHelper> advert;
  Ref<CinemaSnapScroll> scroll;

  void Init(const std::vector<CinemaFeed::Item>& items);
  // Shows the same items as they are now: after a change of language they have other films.
  void Renew(const std::vector<CinemaFeed::Item>& items);
  // Asks for an advert, which is shown when it has come.
  void NativeBannerAd();

  static void Describe(Type& type);
};

}  // namespace veloria
