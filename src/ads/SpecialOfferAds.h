#pragma once

#include "ads/plugin/AdRequestInfo.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// The parts of a screen that an advert fills. Each of them may be missing.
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
  // Hides the advert after a change of the language, until an advert in the new language has come.
  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
