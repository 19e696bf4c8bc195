/*
 * Shows one cosmetic item on a tile that may have shown another one before, so `Init` sets each
 * part anew, including those that it hides. `Init` also keeps the kind and id, which `Select`
 * needs when the player taps the tile.
 */
#include "shop/tiles/CosmeticTile.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "shop/ShopManager.h"
#include "ui/widgets/KeyPrice.h"

namespace veloria {

VELORIA_COMPONENT(CosmeticTile)

namespace {

void ShowIfAny(const Ref<Image>& image, const Picture& picture) {
  image->GetObject().SetActive(static_cast<bool>(picture));
  image->picture = picture;
}

}  // namespace

void CosmeticTile::Describe(Type& type) {
  VELORIA_FIELDS(CosmeticTile, avatar, card, firstFace, secondFace, dice, borders, vip, newItemObj, key, free, video,
                 adCountText);
  VELORIA_OPERATIONS(CosmeticTile, Select);
}

void CosmeticTile::Init(const Cosmetic& item, int adWatchCount) {
  kind_ = item.kind;
  id_ = item.id;
  const std::vector<Picture>& sprites = item.sprites;
  const bool isDeck = sprites.size() > 1;
  // The first picture is taken only if the kind matches, so an avatar, card back or dice needs at
  // least one picture.
  const auto only = [&](ShopItemType kind) { return item.kind == kind ? sprites.front() : Picture(); };
  ShowIfAny(avatar, only(ShopItemType::Avatar));
  ShowIfAny(card, only(ShopItemType::BackCard));
  ShowIfAny(dice, only(ShopItemType::Dice));
  // Dice can have several pictures too, but must not appear as card faces. For other items the
  // last two are shown: of 13 pictures, those with the indexes 11 and 12.
  const bool hasFaces = isDeck && item.kind != ShopItemType::Dice;
  ShowIfAny(firstFace, hasFaces ? sprites[sprites.size() - 2] : Picture());
  ShowIfAny(secondFace, hasFaces ? sprites.back() : Picture());

  for (std::size_t i = 0; i < borders.size(); ++i) borders[i]->SetActive(i == static_cast<std::size_t>(item.type));
  vip->SetActive(item.vip);
  newItemObj->SetActive(item.newItem);
  const bool isFree = !item.video && item.price < 1;
  video->SetActive(item.video);
  adCountText->GetObject().SetActive(item.adCount > 0);
  adCountText->text = std::to_string(adWatchCount) + " / " + std::to_string(item.adCount);
  free->SetActive(isFree);
  // An item that is paid for with adverts passes 0 here, even if it has a price.
  key->Show(item.video ? 0 : item.price, !item.ticketFee);
}

void CosmeticTile::Select() { ShopManager::instance->counter.Choose(kind_, id_); }

}  // namespace veloria
