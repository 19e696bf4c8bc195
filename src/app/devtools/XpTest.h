#pragma once

#include "engine/Component.h"

namespace veloria {

// Shows an object only to developers.
class XpTest : public Component {
 public:
  Ref<Object> xpTestIcon;

  void Start() override;
  static void Describe(Type& type);
};

}  // namespace veloria
