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
  Event<> closed;  // told when the player closes the advert by its own button

  NativeAdView View() const;
  void Close() { closed.Invoke(); }
  // An advert has only one language. After a change of the language it is hidden until the next one has come.
  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
