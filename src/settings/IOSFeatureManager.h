#pragma once

namespace veloria {

// Features that one edition of the game may have to hide. This edition shows all of them.
class IOSFeatureManager {
 public:
  static inline bool isGlobalChatDisableForIOS = false;
  static inline bool isCinemaCommentDisableForIOS = false;
  static inline bool isMainMessageDisableForIOS = false;
  static inline bool isMapTutorialDisableForIOS = false;
  static inline bool isCinemaGridDisableForIOS = false;

  // Reads from the configuration which features are hidden, up to the first missing setting. Only the edition that has
  // to hide features calls this.
  static void LoadIOSFeatureData();
};

}  // namespace veloria
