#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "player/economy/Economy.h"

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

  // The number of the gift whose window this page is, or 0 if it isn't one. What another gift brings doesn't land here,
  // because it would seem to come out of this one.
  int gift = 0;
  // The coins and tickets of which the window tells.
  struct Amount {
    Economy::Currency currency;
    std::string value;
    bool operator==(const Amount&) const = default;
  };
  std::vector<Amount> amounts;
  // Whether a gain that belongs to a gift lands on this page.
  bool Awaits(const Economy::Gain& gain) const;
  // Notes that a gain lands here, since each amount of the gift lands once.
  void Take(const Economy::Gain& gain);

  void LateUpdate() override;
  static void Describe(Type& type);
};

}  // namespace veloria
