#pragma once

namespace veloria {

// Tells which features of the game are hidden. Only the edition for one app store has to hide some; this edition shows
// all of them.
class IOSFeatureManager {
 public:
  static inline bool isGlobalChatDisableForIOS = false;
  static inline bool isCinemaCommentDisableForIOS = false;
  static inline bool isMainMessageDisableForIOS = false;
  static inline bool isMapTutorialDisableForIOS = false;
  static inline bool isCinemaGridDisableForIOS = false;

  // Reads from the app configuration which features are hidden, and stops at the first setting that is missing. Only
  // the edition that has to hide features calls this.
  static void LoadIOSFeatureData();
};

}  // namespace veloria
