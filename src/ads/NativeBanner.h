#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"

namespace veloria {

class SpecialOfferAds;

// A place for an advert inside a screen. It is empty until there is an advert.
class NativeBanner : public Component {
 public:
  std::vector<int> indexes;  // which places in `AdsManager::Place` this advert fills
  std::string item;          // the name by which the advert is requested whenever the screen is opened; may be empty
  Ref<Object> place;         // the object that contains the advert
  std::string looks;         // the template by which the advert is laid out

  // Replaces the advert by a new one. If the screen is closed, the new advert is requested when the screen opens.
  void NativeBannerAd(const std::string& adItemId);
  // Hides the advert. Also called by the advert's own close button.
  void Hide();

  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void Show(bool isShown);

  Ref<SpecialOfferAds> ad_;
  bool isAwaited_ = false;  // whether an advert was requested; an advert that comes after `Hide` isn't shown
};

}  // namespace veloria
