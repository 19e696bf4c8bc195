#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;
class Translation;

// The popup that tells how long the player's badge lasts.
class BadgeInfo : public Component {
 public:
  Ref<Image> badge;
  Ref<Translation> daysLeft;

  // Opens and closes it.
  static void VerifyInfo();

  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
