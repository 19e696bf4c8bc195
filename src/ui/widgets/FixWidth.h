#pragma once

#include "engine/Component.h"

namespace veloria {

class SnapScrollHelper;

// Makes a strip as wide as its shown children, and switches its snapping list on once everything has found its place.
class FixWidth : public Component {
 public:
  Ref<Object> rectTransform;
  Ref<SnapScrollHelper> directionalScrollSnap;  // off in the scene
  float contentWidth = 200;                     // of one child

  void FitContent();

  void OnEnable() override;
  void Start() override { FitContent(); }
  static void Describe(Type& type);
};

}  // namespace veloria
