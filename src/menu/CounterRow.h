#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"

namespace veloria {

class Text;

// The row of counters in the menu, such as those for coins and tickets. A counter with a long number gets more of the
// row's width than the others, so that the number stays readable.
class CounterRow : public Component {
 public:
  std::vector<Ref<Text>> labels;  // the number on each counter

  void Awake() override { Share(); }
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  void Share();

  // The numbers that the counters showed when their widths were last calculated; empty for a hidden counter.
  std::vector<std::string> shown_;
};

}  // namespace veloria
