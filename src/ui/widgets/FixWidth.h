#pragma once

#include "engine/Component.h"

namespace veloria {

class SnapScrollHelper;

// Makes a row exactly as wide as its visible children need, and then enables the list that scrolls the row.
class FixWidth : public Component {
 public:
  Ref<Object> rectTransform;
  // The component that scrolls the row; disabled until the row has its width.
  Ref<SnapScrollHelper> directionalScrollSnap;
  float contentWidth = 200;  // the width of each item in the row

  void FitContent();

  void OnEnable() override;
  void Start() override { FitContent(); }
  static void Describe(Type& type);
};

}  // namespace veloria
