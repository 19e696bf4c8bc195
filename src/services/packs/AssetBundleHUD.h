#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Text.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Translation.h"

namespace veloria {

// The progress bar on the start-up screen, while content packs are downloaded and opened.
class AssetBundleHUD : public Component {
 public:
  static inline Ref<AssetBundleHUD> instance;

  Ref<Bar> slider;
  Ref<Text> sliderLabel;
  Ref<Translation> sliderTitle;
  // The text that tells how much of the content packs is downloaded, and their whole size.
  Ref<Translation> sliderProgress;

  static void Describe(Type& type);

  // Empties the progress bar and gives it a new title, such as "Downloading".
  static void Begin(const Words& title);
  // Shows how much of one content pack is downloaded or opened. An empty `title` keeps the old title, and empty `sizes`
  // hide the text with the sizes.
  static void DownloadProgress(float progress, std::size_t assetIndex, std::size_t allAssetCount, const Words& title,
                               const Words& sizes);

 private:
  void SetWords(const Words& title, const Words& sizes);
};

}  // namespace veloria
