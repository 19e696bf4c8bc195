#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

// What the shop shows today of one kind of things to wear. Without a kind: the things that can be had for adverts.
class CosmeticSection : public Component {
 public:
  std::string kind;  // a name of ShopItemType
  Ref<Object> items;
  Ref<Object> noContent;  // shown when there are no tiles; may be missing
  Ref<Object> allOwned;   // shown instead when no other day can bring anything

  void Awake() override;
  static void Describe(Type& type);

 private:
  void Fill();
};

}  // namespace veloria
