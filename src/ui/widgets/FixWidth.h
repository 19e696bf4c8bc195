#pragma once

#include "engine/Component.h"

namespace veloria {

class SnapScrollHelper;

// Makes a row as wide as its visible children, and then switches on the snapping list that scrolls them.
class FixWidth : public Component {
 public:
  Ref<Object> rectTransform;
  Ref<SnapScrollHelper> directionalScrollSnap;  // the snapping list, which is switched off until the row has its width
  float contentWidth = 200;                     // the width of one child of the row

  void FitContent();

  void OnEnable() override;
  void Start() override { FitContent(); }
  static void Describe(Type& type);
};

}  // namespace veloria
