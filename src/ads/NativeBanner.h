#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"

namespace veloria {

class SpecialOfferAds;

// A place for an advert inside a screen. It is empty until there is an advert.
class NativeBanner : public Component {
 public:
  std::vector<int> indexes;  // the numbers of this advert's place in the list `AdsManager::Place`
  std::string item;          // the name by which the advert is requested whenever the screen is opened; may be empty
  Ref<Object> place;         // the object that contains the advert
  std::string looks;         // the template by which the advert is laid out

  // Removes the present advert and requests another one. While the screen is closed, the new advert is requested when
  // the screen is opened next.
  void NativeBannerAd(const std::string& adItemId);
  // Hides the advert. Its own close button calls this function, too.
  void Hide();

  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void Show(bool isShown);

  Ref<SpecialOfferAds> ad_;
  bool isAwaited_ = false;  // whether an advert was requested; an advert that comes after `Hide` isn't shown
};

}  // namespace veloria
