#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"

namespace veloria {

class SpecialOfferAds;

// A screen's own place for adverts: empty until there is one.
class NativeBanner : public Component {
 public:
  std::vector<int> indexes;  // its numbers among AdsManager's places
  std::string item;          // asked for whenever its screen is opened; may be empty
  Ref<Object> place;         // where the advert is put
  std::string looks;         // its template

  // The present advert goes, and another one comes as soon as it is there; while the screen is closed, when it is
  // opened next.
  void NativeBannerAd(const std::string& adItemId);
  // Also by the advert's own close key.
  void Hide();

  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void Show(bool isShown);

  Ref<SpecialOfferAds> ad_;
  bool isAwaited_ = false;  // one that comes later stays away
};

}  // namespace veloria
