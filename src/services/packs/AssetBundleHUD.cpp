/*
 * Shows the progress of a series of packs as one bar, one percentage and two texts. Both static
 * methods do nothing while `instance` is null.
 */
#include "services/packs/AssetBundleHUD.h"

#include "base/Numbers.h"
#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(AssetBundleHUD)

void AssetBundleHUD::Describe(Type& type) {
  VELORIA_FIELDS(AssetBundleHUD, slider, sliderLabel, sliderTitle, sliderProgress);
}

void AssetBundleHUD::Begin(const Words& title) {
  if (!instance) return;
  instance->slider->Set(0);
  instance->SetWords(title, {});
}

void AssetBundleHUD::DownloadProgress(float progress, std::size_t assetIndex, std::size_t allAssetCount,
                                      const Words& title, const Words& sizes) {
  if (!instance) return;
  // Each pack fills an equal share, whatever its size: half of the second of two packs gives (1 +
  // 0.5) / 2 = 0.75. The count must not be zero.
  const float overall = (static_cast<float>(assetIndex) + progress) / static_cast<float>(allAssetCount);
  instance->slider->Set(overall);
  instance->sliderLabel->text = FormatNumber(static_cast<double>(overall * 100), 0) + "%";
  instance->SetWords(title, sizes);
}

void AssetBundleHUD::SetWords(const Words& title, const Words& sizes) {
  // Only the English text decides whether the title changes.
  if (!title.en.empty()) sliderTitle->Set(title);
  sliderProgress->Set(sizes);
}

}  // namespace veloria
