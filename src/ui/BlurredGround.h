#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;

// The ground behind a panel: the screen below it, out of focus. The more effects the player wants, the softer the
// picture; without effects there is none.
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
