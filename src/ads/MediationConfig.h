#pragma once

#include <string>
#include <vector>

#include "ads/plugin/VelorAdsSettings.h"

namespace veloria {

// One ad network, as the configuration wants it: whether it is asked, when, and how long.
struct MediationConfig {
  AdProviderType providerType = AdProviderType::Disabled;
  int priority = 0;
  int timeout = 0;  // seconds, for all kinds of ads
  std::string serviceAppAndroidKey;
  std::string serviceAppIosKey;
  bool isEnabled = false;

  static std::vector<MediationConfig> Load();
  // Puts them into the settings' rows, the lowest priority first. Networks that aren't named are off.
  static void Apply(const std::vector<MediationConfig>& configs, std::vector<AdService>& rows);
};

}  // namespace veloria
