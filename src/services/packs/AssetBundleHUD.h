#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Text.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Translation.h"

namespace veloria {

// The start-up screen's progress bar while packs are fetched and opened.
class AssetBundleHUD : public Component {
 public:
  static inline Ref<AssetBundleHUD> Instance;

  Ref<Bar> slider;
  Ref<Text> sliderLabel;
  Ref<Translation> sliderTitle;
  Ref<Translation> sliderProgress;  // the sizes

  void Awake() override { Instance = this; }
  static void Describe(Type& type);

  // Begins a phase: an empty bar under this title.
  static void Begin(const Words& title);
  // `progress` of one pack of the phase. An empty title leaves the old one; empty sizes hide theirs.
  static void DownloadProgress(float progress, std::size_t assetIndex, std::size_t allAssetCount, const Words& title,
                               const Words& sizes);

 private:
  void SetWords(const Words& title, const Words& sizes);
};

}  // namespace veloria
