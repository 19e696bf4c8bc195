#pragma once

#include "ads/plugin/AdRequestResult.h"

namespace veloria {

// Reports to both analytics services what happens to adverts, together with their network and zone.
class AdReports {
 public:
  static void BeforeRequest(const AdEvent& event);
  static void Impression(const AdEvent& event);
  static void Reward(const AdRequestResult& result);
  static void Click(AdItemCategoryType kind, const AdRequestResult& result);
};

}  // namespace veloria
