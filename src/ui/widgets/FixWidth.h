#pragma once

#include "engine/Component.h"

namespace veloria {

class SnapScrollHelper;

// Makes a strip as wide as the children that it shows, and switches its snapping list on once all of them have found
// their place.
class FixWidth : public Component {
 public:
  Ref<Object> rectTransform;
  Ref<SnapScrollHelper> directionalScrollSnap;  // switched off in the scene
  float contentWidth = 200;                     // the width of one child

  void FitContent();

  void OnEnable() override;
  void Start() override { FitContent(); }
  static void Describe(Type& type);
};

}  // namespace veloria
