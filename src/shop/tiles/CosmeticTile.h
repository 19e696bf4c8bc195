#pragma once

#include "engine/Component.h"
#include "shop/cosmetics/CosmeticShelves.h"

namespace veloria {

class Image;
class KeyPrice;
class Text;

// The shop's tile for a cosmetic with its price. A tap buys the cosmetic, or shows an advert for it.
class CosmeticTile : public Component {
 public:
  Ref<Image> avatar;
  Ref<Image> card;  // the picture of a card back
  Ref<Image> firstFace;
  Ref<Image> secondFace;
  Ref<Image> dice;
  std::vector<Ref<Object>> borders;  // the frames of the tile, one for each rarity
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
