#pragma once

#include <functional>
#include <string_view>

#include "ads/plugin/VelorAdsSettings.h"

namespace veloria {

// Shows a native advert in objects of the game.
class ViewUtil {
 public:
  // Fills all objects that the view has. A tap on the button is reported to the network.
  static void Fill(const NativeAdView& view, AdiverySdk::Native& ad, const VelorAdsSettings& settings);

  static void SetText(Object& object, const std::string& text, const VelorAdsSettings& settings);
  // Changes the first text on or below the button.
  static void SetButtonText(Object& object, const std::string& text, const VelorAdsSettings& settings);
  static void SetImage(Object& object, const Picture& picture);
  // Replaces what a tap on the object does. If the object isn't a button, it becomes one.
  static void RegisterCallToAction(Object& object, std::function<void()> onCall);

  // Whether a text has only Latin letters.
  static bool IsEnglish(std::string_view text);
};

}  // namespace veloria
