#pragma once

#include "ads/plugin/AdRequestInfo.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// What an advert fills in one of the game's screens; each part may be missing.
class SpecialOfferAds : public Component {
 public:
  Ref<Object> adsIcon;
  Ref<Object> adsBanner;  // the large picture
  Ref<Object> adsTitle;
  Ref<Object> adsDescription;
  Ref<Object> adsAdvertiser;
  Ref<Object> btn;
  Event<> closed;  // by the advert's own key

  NativeAdView View() const;
  void Close() { closed.Invoke(); }
  // An advert speaks one language: in the other one it is gone until the next has come.
  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
