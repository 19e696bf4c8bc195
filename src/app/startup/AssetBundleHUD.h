#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/draw/Text.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Translation.h"

namespace veloria {

// The progress bar on the start-up screen, while content packs are downloaded and opened, and the main scene is loaded.
class AssetBundleHUD : public Component {
 public:
  static inline Ref<AssetBundleHUD> instance;

  Ref<Bar> slider;
  Ref<Text> sliderLabel;
  Ref<Translation> sliderTitle;
  // The text that tells how much of the content packs is downloaded, and their whole size.
  Ref<Translation> sliderProgress;

  void Awake() override;
  static void Describe(Type& type);

  // Shows which part is done, from 0 to 1. An empty `title` keeps the old title, and empty `sizes` hide the text with
  // the sizes.
  static void Show(float part, const Words& title = {}, const Words& sizes = {});
};

}  // namespace veloria
