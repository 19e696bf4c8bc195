#pragma once

#include "engine/Component.h"

namespace veloria {

class Image;

// The background of a panel: a blurred picture of the screen below it. The more visual effects the player has chosen,
// the smoother the picture; without effects there is none.
class BlurredGround : public Component {
 public:
  Ref<Image> ground;

  void OnEnable() override;
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  void TakePicture();

  // The time since the panel was opened, in seconds; its blurred background appears after half a second.
  float age_ = 0;
};

}  // namespace veloria
