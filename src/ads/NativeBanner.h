#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"

namespace veloria {

class SpecialOfferAds;

// A place for an advert inside a screen. It is empty until there is an advert.
class NativeBanner : public Component {
 public:
  std::vector<int> indexes;  // the places for adverts, as numbers of `AdsManager::Place`, that this object fills
  std::string item;          // the occasion that is named when an advert is requested as the screen opens; may be empty
  Ref<Object> place;
  std::string looks;  // the name of the template from which the advert's pictures, texts and button are copied

  // Replaces the advert by a new one. If the screen is closed, the new advert is requested when the screen opens.
  void NativeBannerAd(const std::string& adItemId);
  // Hides the advert. Also called by the advert's own close button.
  void Hide();

  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void Show(bool isShown);

  Ref<SpecialOfferAds> ad_;
  // Whether an advert was requested for this screen and is still wanted; one that comes after `Hide` isn't shown.
  bool isAwaited_ = false;
};

}  // namespace veloria
