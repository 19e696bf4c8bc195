/*
 * Turns texts into ad networks, either a single name or a list with dashes between the names.
 */
#include "ads/sdk/AdProviderType.h"

#include <algorithm>

namespace veloria {

std::optional<AdProviderType> AdsUtil::FindProvider(std::string_view name) {
  const MemberNames& names = NamesOf(AdProviderType());
  // An unknown text becomes -1, and the look-up below refuses every number that has no name.
  const std::int64_t number = names.NumberOf(name).value_or(-1);
  return names.NameOf(number).empty() ? std::nullopt : std::optional(static_cast<AdProviderType>(number));
}

std::vector<AdProviderType> AdsUtil::GetAdsProviderList(std::string_view text) {
  std::vector<AdProviderType> providers;
  while (!text.empty()) {
    // Without a dash, find() gives npos, which is cut to the length. "GoogleAdmob-Adivery" loses
    // 12 characters first, then the remaining 7, which ends the loop.
    const std::size_t end = std::min(text.find('-'), text.size());
    if (const auto provider = FindProvider(text.substr(0, end))) providers.push_back(*provider);
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return providers;
}

}  // namespace veloria
