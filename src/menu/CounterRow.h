#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"

namespace veloria {

class Text;

// The counters in the menu share its width. One whose number would become too small gets more of it, and the others
// make room.
class CounterRow : public Component {
 public:
  std::vector<Ref<Text>> labels;  // one on each counter

  void Awake() override { Share(); }
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  void Share();

  std::vector<std::string> shown_;  // the numbers for which the widths were set; none on a hidden counter
};

}  // namespace veloria
