#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "base/Enum.h"

namespace veloria {

// The ad networks. The configuration and the reports use their names as texts.
VELORIA_ENUM(AdProviderType, int, Disabled, Adivery, GoogleAdmob, VantorAds, TapsellMediation)

class AdsUtil {
 public:
  // Finds a network by its name or number. Gives nothing if there is no such network.
  static std::optional<AdProviderType> FindProvider(std::string_view name);
  // Reads a list such as "GoogleAdmob-Adivery". Unknown names are left out.
  static std::vector<AdProviderType> GetAdsProviderList(std::string_view text);
};

}  // namespace veloria
