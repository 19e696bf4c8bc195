#pragma once

#include "engine/Component.h"

namespace veloria {

// Shown in place of an empty list: a picture with words below it, in the middle of the list's area. In a low area the
// picture is smaller, and in a very low one there are only words. While the list may still be loading, nothing is
// shown.
class EmptyList : public Component {
 public:
  bool isKnown = false;  // whether the list has finished loading
  Ref<Object> scene;
  Ref<Object> words;
  Ref<Object> line;

  void Update() override;
  static void Describe(Type& type);
};

}  // namespace veloria
