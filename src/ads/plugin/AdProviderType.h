#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <vector>

namespace veloria {

// The ad networks. The configuration and the reports use their names as texts.
enum class AdProviderType { Disabled, Adivery, GoogleAdmob, VantorAds, TapsellMediation };

inline constexpr std::array<std::string_view, 5> adProviderNames = {"Disabled", "Adivery", "GoogleAdmob", "VantorAds",
                                                                    "TapsellMediation"};

class AdsUtil {
 public:
  // Finds a network by its name or number. Gives nothing if there is no such network.
  static std::optional<AdProviderType> FindProvider(std::string_view name);
  static std::string_view NameOf(AdProviderType type);
  // Reads a list such as "GoogleAdmob-Adivery". Unknown names are left out.
  static std::vector<AdProviderType> GetAdsProviderList(std::string_view text);
};

}  // namespace veloria
