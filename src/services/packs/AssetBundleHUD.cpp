#include "services/packs/AssetBundleHUD.h"

#include "base/Numbers.h"
#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(AssetBundleHUD)

void AssetBundleHUD::Describe(Type& type) {
  VELORIA_FIELDS(AssetBundleHUD, slider, sliderLabel, sliderTitle, sliderProgress);
}

void AssetBundleHUD::Begin(const Words& title) {
  if (!Instance) return;
  Instance->slider->Set(0);
  Instance->SetWords(title, {});
}

void AssetBundleHUD::DownloadProgress(float progress, std::size_t assetIndex, std::size_t allAssetCount,
                                      const Words& title, const Words& sizes) {
  if (!Instance) return;
  const float overall = (static_cast<float>(assetIndex) + progress) / static_cast<float>(allAssetCount);
  Instance->slider->Set(overall);
  Instance->sliderLabel->text = FormatNumber(static_cast<double>(overall * 100), 0) + "%";
  Instance->SetWords(title, sizes);
}

void AssetBundleHUD::SetWords(const Words& title, const Words& sizes) {
  if (!title.en.empty()) sliderTitle->Set(title);
  sliderProgress->Set(sizes);
}

}  // namespace veloria
