#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"

namespace veloria {

class Text;

// The counters in the menu, which share the available width. If a number would become too small, its counter gets more
// width, and the others become narrower.
class CounterRow : public Component {
 public:
  std::vector<Ref<Text>> labels;  // one for each counter

  void Awake() override { Share(); }
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  void Share();

  std::vector<std::string> shown_;  // the numbers for which the widths were calculated; empty for a hidden counter
};

}  // namespace veloria
