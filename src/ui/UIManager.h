#pragma once

#include "engine/Component.h"

namespace veloria {

// The hub of the main scene's interface: panels, counters, toasts and the table's widgets, joined from one base class
// for each subject. Add yours here by name only; its members live in its own header.
class UIManager final : public Component {
 public:
  static inline Ref<UIManager> instance;

  void Awake() override { instance = this; }
  static void Describe(Type& type);
};

}  // namespace veloria
