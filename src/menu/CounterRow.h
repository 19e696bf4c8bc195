#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

// The counters in the menu share its width. One whose number would become too small gets more of it, and the others
// make room.
class CounterRow : public Component {
 public:
  void Awake() override { LateUpdate(); }
  void LateUpdate() override;
  static void Describe(Type&) {}

 private:
  std::string shown_;  // all numbers, since the widths were set
};

}  // namespace veloria
