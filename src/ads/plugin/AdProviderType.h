#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <vector>

namespace veloria {

// The ad networks. Their names are texts of the configuration and of the reports.
enum class AdProviderType { Disabled, Adivery, GoogleAdmob, VantorAds, TapsellMediation };

inline constexpr std::array<std::string_view, 5> adProviderNames = {"Disabled", "Adivery", "GoogleAdmob", "VantorAds",
                                                                    "TapsellMediation"};

class AdsUtil {
 public:
  // By name or number; none for what is no network's.
  static std::optional<AdProviderType> FindProvider(std::string_view name);
  static std::string_view NameOf(AdProviderType type);
  // Reads "GoogleAdmob-Adivery"; names of no network are left out.
  static std::vector<AdProviderType> GetAdsProviderList(std::string_view text);
};

}  // namespace veloria
