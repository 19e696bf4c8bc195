#pragma once

namespace veloria {

// Features that one edition of the game may have to do without. This edition shows them all.
class IOSFeatureManager {
 public:
  static inline bool isGlobalChatDisableForIOS = false;
  static inline bool isCinemaCommentDisableForIOS = false;
  static inline bool isMainMessageDisableForIOS = false;
  static inline bool isMapTutorialDisableForIOS = false;
  static inline bool isCinemaGridDisableForIOS = false;

  // Reads them from the configuration, up to the first one that it lacks. For the edition that needs it.
  static void LoadIOSFeatureData();
};

}  // namespace veloria
