#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

// A word of guidance on a screen, for players of one level, until they have seen what it leads to.
class TutorialHint : public Component {
 public:
  Ref<Object> hint;
  int level = 1;
  std::string key;      // remembers that it was followed
  bool isLast = false;  // being here is what it leads to
  std::string event;    // reported when it is shown

  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
