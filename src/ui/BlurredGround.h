#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;

// Behind a panel: the screen below it, out of focus. The more effects the player wants, the softer it is; without any
// it stays away.
class BlurredGround : public Component {
 public:
  Ref<Image> ground;

  void OnEnable() override;
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  void TakePicture();

  float age_ = 0;  // seconds since the panel has opened
};

}  // namespace veloria
