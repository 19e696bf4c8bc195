#pragma once

#include "engine/Component.h"
#include "shop/packs/ShopPacks.h"

namespace veloria {

class Image;
class KeyPrice;
class Text;
class Translation;

// The tile of a box that contains several kinds of things, such as coins, tickets and an avatar. A tap on its price
// buys it.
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
