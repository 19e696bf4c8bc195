/*
 * Draws the progress that AssetBundleStorageHelper reports, or that a static caller of Show passes
 * in, on the bar and its texts.
 */
#include "app/startup/AssetBundleHUD.h"

#include "base/Numbers.h"
#include "engine/Describe.h"
#include "services/packs/AssetBundleStorageHelper.h"

namespace veloria {

VELORIA_COMPONENT(AssetBundleHUD)

void AssetBundleHUD::Describe(Type& type) {
  VELORIA_FIELDS(AssetBundleHUD, slider, sliderLabel, sliderTitle, sliderProgress);
}

void AssetBundleHUD::Awake() {
  AssetBundleStorageHelper::progressed.Add(
      *this, [](const AssetBundleStorageHelper::Progress& now) { Show(now.part, now.title, now.sizes); });
}

void AssetBundleHUD::Show(float part, const Words& title, const Words& sizes) {
  // Progress can be reported while there is no bar; such a report is dropped.
  if (!instance) return;
  instance->slider->Set(part);
  // A part of 0.5 gives "50%".
  instance->sliderLabel->text = FormatNumber(static_cast<double>(part * 100), 0) + "%";
  if (!title.en.empty()) instance->sliderTitle->Set(title);
  instance->sliderProgress->Set(sizes);
}

}  // namespace veloria
