#pragma once

#include <optional>
#include <string>
#include <vector>

#include "economy/Economy.h"
#include "engine/Component.h"

namespace veloria {

class Text;

// The counters of a page other than the menu, such as the shop. They always show the same numbers as those in the menu,
// also while these are still rising. Coins and tickets that the player gets while this page is on top fly to them. The
// component belongs to the page's topmost object, where `MenuCounters` looks for it.
class PageCounters : public Component {
 public:
  Ref<Text> coin;
  Ref<Text> ticket;
  Ref<Text> lucky;

  // The amounts of coins and tickets of which this page tells, if it is the window of a gift. Another gift that waits
  // to be counted then waits for its own window.
  struct Amount {
    Economy::Currency currency;
    std::string value;
    bool operator==(const Amount&) const = default;
  };
  std::optional<std::vector<Amount>> gift;
  // Whether a gain that belongs to a gift lands on this page. Each amount of the gift lands once.
  bool Takes(const Economy::Gain& gain);

  void LateUpdate() override;
  static void Describe(Type& type);
};

}  // namespace veloria
