#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;
class Translation;

// A window that shows the player's verification badge, and tells for how many more days it is valid.
class BadgeInfo : public Component {
 public:
  Ref<Image> badge;
  Ref<Translation> daysLeft;

  // Opens the window about the player's badge, or closes it if it is open.
  static void VerifyInfo();

  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
