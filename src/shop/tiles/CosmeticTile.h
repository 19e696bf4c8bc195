#pragma once

#include "engine/Component.h"
#include "shop/cosmetics/CosmeticShelves.h"

namespace veloria {

class Image;
class KeyPrice;
class Text;

// Shows an avatar, a card design or dice with the price in the shop. A tap on it buys it, or shows an advert for it.
class CosmeticTile : public Component {
 public:
  Ref<Image> avatar;
  Ref<Image> card;  // the picture of the card back that this tile of the shop sells
  Ref<Image> firstFace;
  Ref<Image> secondFace;
  Ref<Image> dice;
  // The frames around the item for sale, one for each rarity; only the frame for the item's rarity is shown.
  std::vector<Ref<Object>> borders;
  Ref<Object> vip;
  Ref<Object> newItemObj;
  Ref<KeyPrice> key;
  Ref<Object> free;
  Ref<Object> video;
  Ref<Text> adCountText;

  void Init(const Cosmetic& item, int adWatchCount = 0);
  void Select();
  static void Describe(Type& type);

 private:
  ShopItemType kind_ = ShopItemType::None;
  int id_ = 0;
};

}  // namespace veloria
