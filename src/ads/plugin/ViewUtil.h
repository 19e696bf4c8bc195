#pragma once

#include <functional>
#include <string_view>

#include "ads/plugin/VelorAdsSettings.h"

namespace veloria {

// Shows a native advert in objects of the game.
class ViewUtil {
 public:
  // Shows the advert's texts and pictures in the game objects that `view` names. A tap on the advert's button is
  // reported to the ad network.
  static void Fill(const NativeAdView& view, AdiverySdk::Native& ad, const VelorAdsSettings& settings);

  static void SetText(Object& object, const std::string& text, const VelorAdsSettings& settings);
  // Changes the label of an advert's button, which is the first text object on the button or among its children.
  static void SetButtonText(Object& object, const std::string& text, const VelorAdsSettings& settings);
  static void SetImage(Object& object, const Picture& picture);
  // Replaces the function that is called when the object is tapped. If the object isn't a button, it becomes one.
  static void RegisterCallToAction(Object& object, std::function<void()> onCall);

  // Whether a text has only Latin letters.
  static bool IsEnglish(std::string_view text);
};

}  // namespace veloria
