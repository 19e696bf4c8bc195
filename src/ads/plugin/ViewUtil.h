#pragma once

#include <functional>
#include <string_view>

#include "ads/plugin/VelorAdsSettings.h"

namespace veloria {

// Puts a native ad into the game's own objects.
class ViewUtil {
 public:
  // What it has a place for; a tap on the button is told to the network.
  static void Fill(const NativeAdView& view, AdiverySdk::Native& ad, const VelorAdsSettings& settings);

  static void SetText(Object& object, const std::string& text, const VelorAdsSettings& settings);
  // The first text on or below the button.
  static void SetButtonText(Object& object, const std::string& text, const VelorAdsSettings& settings);
  static void SetImage(Object& object, const Picture& picture);
  // In the place of what a tap did before. A button is added when there is none.
  static void RegisterCallToAction(Object& object, std::function<void()> onCall);

  // Whether a text has Latin letters alone.
  static bool IsEnglish(std::string_view text);
};

}  // namespace veloria
