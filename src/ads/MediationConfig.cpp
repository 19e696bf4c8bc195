/*
 * Reads the ad networks' configuration from the game's settings and writes it over the rows that
 * VelorAds uses. Load returns an empty list if there are no settings or no matching record, and
 * Apply would then switch off all networks.
 */
#include "ads/MediationConfig.h"

#include "base/Log.h"
#include "engine/platform/Application.h"
#include "services/settings/GameSettings.h"

namespace veloria {

std::vector<MediationConfig> MediationConfig::Load() {
  std::vector<MediationConfig> configs;
  const auto& records = GameSettings::GameData();
  if (records.empty()) return configs;
  const bool isNewPackage = Application::PackageId() == std::string_view("com.veloria.qvl");
  const std::string name = isNewPackage ? "new_package_mediation" : "old_package_mediation";
  const Challenge* record = Challenge::Find(records, name);
  if (!record) {
    log::Error(name + " Key Not Found In Events");
    return configs;
  }
  for (const Challenge::Step& step : record->steps) {
    const auto type = AdsUtil::FindProvider(step.name);
    // A network name that isn't known is skipped with a warning, so the other steps still count.
    if (!type) {
      log::Warning("AdProviderType [" + step.name + "] Not Defined!");
      continue;
    }
    configs.push_back({.providerType = *type,
                       .priority = step.Number("priority"),
                       .timeout = step.Number("timeout"),
                       .serviceAppAndroidKey = step.Text("android_key"),
                       .serviceAppIosKey = step.Text("ios_key"),
                       .isEnabled = step.Number("android_enabled") == 1});
  }
  return configs;
}

void MediationConfig::Apply(const std::vector<MediationConfig>& configs, std::vector<AdService>& rows) {
  // Starts with everything off, so that just the networks named below can come on again. A
  // configured network without a row is ignored.
  for (AdService& row : rows) row.isEnabled = false;
  for (const MediationConfig& config : configs) {
    const auto row = std::ranges::find(rows, config.providerType, &AdService::providerType);
    if (row == rows.end()) continue;
    row->priority = config.priority;
    row->serviceAppAndroidKey = config.serviceAppAndroidKey;
    row->serviceAppIosKey = config.serviceAppIosKey;
    row->isEnabled = config.isEnabled;
    row->rewardAdTimeOut = row->interstitialAdTimeOut = row->bannerAdTimeOut = row->nativeAdTimeOut = config.timeout;
  }
  // Lower numbers come first, and equal ones keep their order: priorities 2, 1, 2 become 1, 2, 2.
  std::ranges::stable_sort(rows, {}, &AdService::priority);
}

}  // namespace veloria
