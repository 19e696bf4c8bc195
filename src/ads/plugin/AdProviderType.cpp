#include "ads/plugin/AdProviderType.h"

#include <algorithm>

namespace veloria {

std::optional<AdProviderType> AdsUtil::FindProvider(std::string_view name) {
  const auto found = std::ranges::find(adProviderNames, name);
  if (found == adProviderNames.end()) return std::nullopt;
  return static_cast<AdProviderType>(found - adProviderNames.begin());
}

std::string_view AdsUtil::NameOf(AdProviderType type) { return adProviderNames.at(static_cast<std::size_t>(type)); }

std::vector<AdProviderType> AdsUtil::GetAdsProviderList(std::string_view text) {
  std::vector<AdProviderType> providers;
  while (!text.empty()) {
    const std::size_t end = std::min(text.find('-'), text.size());
    if (const auto provider = FindProvider(text.substr(0, end))) providers.push_back(*provider);
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return providers;
}

}  // namespace veloria
