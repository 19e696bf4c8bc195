/*
 * Converts between ad networks and the texts that name them in settings. The position of a name in
 * adProviderNames must equal the enum value, as both directions rely on it.
 */
#include "ads/plugin/AdProviderType.h"

#include <algorithm>

#include "base/Numbers.h"

namespace veloria {

std::optional<AdProviderType> AdsUtil::FindProvider(std::string_view name) {
  const auto found = std::ranges::find(adProviderNames, name);
  const auto count = static_cast<int>(adProviderNames.size());
  // Both "GoogleAdmob" and "2" give 2, while "7" is out of range and gives nothing.
  const int number =
      found == adProviderNames.end() ? IntegerOrNone(name) : static_cast<int>(found - adProviderNames.begin());
  return number >= 0 && number < count ? std::optional(static_cast<AdProviderType>(number)) : std::nullopt;
}

std::string_view AdsUtil::NameOf(AdProviderType type) { return adProviderNames.at(static_cast<std::size_t>(type)); }

std::vector<AdProviderType> AdsUtil::GetAdsProviderList(std::string_view text) {
  std::vector<AdProviderType> providers;
  while (!text.empty()) {
    const std::size_t end = std::min(text.find('-'), text.size());
    if (const auto provider = FindProvider(text.substr(0, end))) providers.push_back(*provider);
    // Skips the name and its hyphen. In "GoogleAdmob-Adivery" the first step removes 12
    // characters. The last name has no hyphen, so the count is capped at what is left.
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return providers;
}

}  // namespace veloria
