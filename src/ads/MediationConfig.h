#pragma once

#include <string>
#include <vector>

#include "ads/plugin/VelorAdsSettings.h"

namespace veloria {

// The configuration of an ad network: whether it is used, in which order, and how long the game waits for it.
struct MediationConfig {
  AdProviderType providerType = AdProviderType::Disabled;
  int priority = 0;
  int timeout = 0;  // how many seconds the ad network may take to deliver an advert of any kind
  std::string serviceAppAndroidKey;
  std::string serviceAppIosKey;
  bool isEnabled = false;

  static std::vector<MediationConfig> Load();
  // Changes the networks' settings as the configuration says, ordered by priority. Networks that the configuration
  // doesn't name are switched off.
  static void Apply(const std::vector<MediationConfig>& configs, std::vector<AdService>& rows);
};

}  // namespace veloria
