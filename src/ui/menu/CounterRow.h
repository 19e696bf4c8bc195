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
  std::vector<Ref<Text>> labels;  // the texts that show the player's numbers of coins, tickets and so on

  void Awake() override { Share(); }
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  void Share();

  // The player's numbers of coins, tickets and so on, as they were when the widths of their counters were last
  // calculated; empty for a hidden counter.
  std::vector<std::string> shown_;
};

}  // namespace veloria
