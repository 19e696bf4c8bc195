/*
 * Reads the version numbers from a JSON asset.
 */
#include "services/settings/VelorNetConfig.h"

#include "engine/platform/Assets.h"

namespace veloria {

const VelorNetConfig& VelorNetConfig::Shipped() {
  // The asset is read at the first call only, and later calls return the same object, so the
  // reference stays valid.
  static const VelorNetConfig config = [] {
    const Json asset = ReadAsset("settings/VelorNetConfig.json");
    return VelorNetConfig{.appVersion = asset["AppVersion"].As<float>(),
                          .duelVersion = asset["DuelVersion"].As<float>(),
                          .unoVersion = asset["UNOVersion"].As<float>()};
  }();
  return config;
}

}  // namespace veloria
