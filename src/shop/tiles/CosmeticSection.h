#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

// A row of the shop with today's items of one kind, such as avatars. If `kind` is empty, the row shows the items that
// players get for watching adverts.
class CosmeticSection : public Component {
 public:
  std::string kind;  // the kind of cosmetics, by its name in the enumeration ShopItemType
  Ref<Object> items;
  Ref<Object> noContent;  // the text in an empty row, unless the player owns all items of this kind
  Ref<Object> allOwned;   // the text in an empty row if the player owns all items of this kind

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Fill();
};

}  // namespace veloria
