#pragma once

#include "engine/Component.h"

namespace veloria {

// Shows something in the hands of developers only.
class XpTest : public Component {
 public:
  Ref<Object> xpTestIcon;

  void Start() override;
  static void Describe(Type& type);
};

}  // namespace veloria
