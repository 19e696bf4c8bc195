#pragma once

#include "ads/sdk/AdRequestInfo.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// The pictures, texts and button that show an advert on a screen. Each of them may be missing.
class SpecialOfferAds : public Component {
 public:
  Ref<Object> adsIcon;
  Ref<Object> adsBanner;  // the advert's large picture
  Ref<Object> adsTitle;
  Ref<Object> adsDescription;
  Ref<Object> adsAdvertiser;
  Ref<Object> btn;
  Event<> closed;  // raised when the player closes the advert by its own button

  NativeAdView View() const;
  void Close() { closed.Invoke(); }
  // Makes sure that the advert is hidden when the player changes the language, since its texts are in the old one.
  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
