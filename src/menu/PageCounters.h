#pragma once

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

  void LateUpdate() override;
  static void Describe(Type& type);
};

}  // namespace veloria
