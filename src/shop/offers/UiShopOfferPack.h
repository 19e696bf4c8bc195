#pragma once

#include "engine/Component.h"
#include "shop/packs/ShopPacks.h"

namespace veloria {

class Image;
class KeyPrice;
class Text;
class Translation;

// Shows a box that the shop sells, which contains several things such as coins, tickets and an avatar. The player buys
// it by tapping its price.
class UiShopOfferPack : public Component {
 public:
  Ref<Translation> packName;
  Ref<Image> picture;
  Ref<Text> coin;
  Ref<Text> vip;
  Ref<Text> lucky;
  Ref<Text> avatar;
  Ref<Text> backCard;
  Ref<KeyPrice> key;

  void Init(const ShopOfferPackInfo& pack);
  void Buy();
  static void Describe(Type& type);

 private:
  std::string id_;
};

}  // namespace veloria
