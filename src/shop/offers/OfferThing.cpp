/*
 * Draws one reward as a picture or a sticker preview, with its amount and a mark if it is already
 * owned. Init sets the content. SetChoice turns the tile into one of several options, and a tap
 * then reports its index to UIShopPack, which handles the choice.
 */
#include "shop/offers/OfferThing.h"

#include "base/Numbers.h"
#include "base/Words.h"
#include "chat/packs/StickerPreview.h"
#include "engine/Describe.h"
#include "engine/draw/Box.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Language.h"
#include "rewards/GiftUtil.h"
#include "shop/offers/UIShopPack.h"

namespace veloria {

VELORIA_COMPONENT(OfferThing)

void OfferThing::Describe(Type& type) {
  VELORIA_FIELDS(OfferThing, picture);
  VELORIA_OPTIONAL_FIELDS(OfferThing, stickers, label, owned, choice, selected, frame);
  VELORIA_OPERATIONS(OfferThing, Select);
}

void OfferThing::Init(const GiftPanelReward& reward) {
  const RewardLook look = RewardLook::Of(reward);
  // A negative number in the look means that the reward has no sticker pack. Prefabs without a
  // preview fall back to the picture.
  const bool isStickers = stickers && look.stickers >= 0;
  picture->GetObject().SetActive(!isStickers);
  if (stickers) stickers->GetObject().SetActive(isStickers);
  if (isStickers) {
    stickers->SetData(look.stickers);
  } else {
    look.ShowIn(*picture);
  }
  const bool isMembership = reward.giftRewardType == GiftRewardType::vip;
  const Words days{.fa = reward.value + " روز اشتراک VIP+", .en = reward.value + " days of VIP+"};
  if (label) label->text = isMembership ? Present(days) : look.text;
  if (owned) owned->SetActive(GiftUtil::IsOwned(reward.giftRewardType, IntegerOrNone(reward.value)));
}

void OfferThing::SetChoice(int index, bool isSelected) {
  // The index stays at -1 until this call, so taps on tiles that offer no choice are ignored by
  // Select.
  index_ = index;
  choice->SetActive(true);
  for (const Ref<Object>& mark : selected) mark->SetActive(isSelected);
}

void OfferThing::LateUpdate() {
  if (!frame) return;
  // Measured in every frame, so that the frame keeps fitting when the shown size of the picture
  // changes.
  const Vec2 size = picture->ShownRect().Size();
  frame->GetObject().SetSize(size);
  // If the picture is square, it is an avatar, and its frame is drawn as a circle.
  if (size.x == size.y) frame->radius = Corners(size.x);
}

void OfferThing::Select() {
  if (index_ >= 0) UIShopPack::instance->Choose(index_);
}

}  // namespace veloria
