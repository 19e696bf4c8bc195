#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

// The section of the shop with today's cosmetics of one kind. If no kind is set, it shows the cosmetics that can be had
// for watching adverts.
class CosmeticSection : public Component {
 public:
  std::string kind;  // the kind of cosmetics, by its name in the enumeration ShopItemType
  Ref<Object> items;
  Ref<Object> noContent;  // shown if the section has no tiles; may be missing
  Ref<Object> allOwned;   // shown instead of `noContent` if the player owns all cosmetics of this kind

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Fill();
};

}  // namespace veloria
