#pragma once

#include <set>
#include <string>

#include "engine/Component.h"

namespace veloria {

// The round signs in the seam between the menu's two gateways. A subject shows its own while it has something to offer:
//   MenuSigns::instance->Show("piggyBank", true);
// Signs in a group share one place: the first of them that is wanted has it.
class MenuSigns : public Component {
 public:
  static inline Ref<MenuSigns> instance;

  void Show(const std::string& sign, bool isWanted);
  // The number at the sign's edge; none for 0.
  void Mark(const std::string& sign, int number);

  void Awake() override { instance = this; }
  static void Describe(Type&) {}

 private:
  std::set<std::string> wanted_;
};

}  // namespace veloria
