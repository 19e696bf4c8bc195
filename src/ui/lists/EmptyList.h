#pragma once

#include "engine/Component.h"

namespace veloria {

// A picture with a text below it that fills the area of a list without entries. If the area is low, the picture is
// smaller or missing. Nothing is shown while the list may still be loading.
class EmptyList : public Component {
 public:
  bool isKnown = false;  // whether the list has finished loading, so that it is known to be empty
  Ref<Object> scene;
  Ref<Object> words;
  Ref<Object> line;

  void Update() override;
  static void Describe(Type& type);
};

}  // namespace veloria
