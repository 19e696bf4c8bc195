#pragma once

#include "engine/Component.h"

namespace veloria {

// What an empty list shows: a picture with words below it, in the middle of the list's room. In a low room the picture
// smaller; in a very low one a quiet line stands alone. As long as something may still come, nothing is said.
class EmptyList : public Component {
 public:
  bool isKnown = false;  // whether nothing more is on its way
  Ref<Object> scene;
  Ref<Object> words;
  Ref<Object> line;

  void Update() override;
  static void Describe(Type& type);
};

}  // namespace veloria
