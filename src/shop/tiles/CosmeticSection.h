#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

// A row of the shop with today's items of one kind, such as avatars. If `kind` is empty, the row shows the items that
// players get for watching adverts.
class CosmeticSection : public Component {
 public:
  // The kind of cosmetic items in this row of the shop, as the name of a value of the enumeration ShopItemType.
  std::string kind;
  Ref<Object> items;
  Ref<Object> tomorrow;   // tells that the row will show other items tomorrow
  Ref<Object> noContent;  // shown if this row of the shop is empty, unless the player owns all items of this kind
  Ref<Object> allOwned;   // shown if this row of the shop is empty because the player owns all items of this kind

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Fill();
};

}  // namespace veloria
