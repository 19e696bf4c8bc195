#pragma once

#include "ads/plugin/AdRequestResult.h"

namespace veloria {

// Reports to both analytics services what happens to adverts, with the ad network and the place in the game (zone) of
// each advert.
class AdReports {
 public:
  static void BeforeRequest(const AdEvent& event);
  static void Impression(const AdEvent& event);
  static void Reward(const AdRequestResult& result);
  static void Click(AdItemCategoryType kind, const AdRequestResult& result);
};

}  // namespace veloria
