/*
 * Turns a reward into the visible parts of a tile, and builds rows of such tiles. RewardLook works
 * out the pictures and the text, and Show then switches on the object that fits: icon for an
 * amount, first and second for a pair, stickers for a pack, thing for the rest. Show remembers the
 * reward, so that Awake's listener can draw a song again once a download ends.
 */
#include "rewards/RewardTile.h"

#include "chat/packs/StickerPreview.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "ui/UIManager.h"
#include "ui/pictures/VelorCacheManager.h"

namespace veloria {

VELORIA_COMPONENT(RewardTile)

void RewardTile::Describe(Type& type) {
  VELORIA_FIELDS(RewardTile, hasSign, icon, label, thing, first, second);
  VELORIA_OPTIONAL_FIELDS(RewardTile, stickers, vip);
}

void RewardTile::Awake() {
  // Shows the picture of a song when its download has ended.
  VelorCacheManager::instance->OnDownloadDone.Add(*this, [this](const std::string&) {
    // Show writes to shown_, so it gets a copy and not a reference to the field it overwrites.
    if (shown_.giftRewardType == GiftRewardType::music) Show(GiftPanelReward(shown_));
  });
}

void RewardTile::Show(const GiftPanelReward& reward) {
  shown_ = reward;
  const RewardLook look = RewardLook::Of(reward);
  const bool isPair = static_cast<bool>(look.second);
  const bool isAmount = !look.text.empty();
  const auto show = [](const Ref<Image>& image, const Picture& picture, bool isShown) {
    image->picture = picture;
    image->GetObject().SetActive(isShown);
  };
  show(icon, look.picture, isAmount);
  const bool isStickers = stickers && reward.giftRewardType == GiftRewardType::sticker_pack;
  if (!isStickers) look.ShowIn(*thing);
  thing->GetObject().SetActive(!isAmount && !isPair && !isStickers);
  if (stickers) stickers->GetObject().SetActive(isStickers);
  if (isStickers) stickers->SetData(look.stickers);
  show(first, look.picture, isPair);
  show(second, look.second, isPair);
  // With hasSign off, "+500" becomes "500"; an empty text stays empty.
  label->text = look.text.substr(!hasSign && look.text.starts_with('+') ? 1 : 0);
  if (vip) {
    vip->GetObject().SetActive(reward.vipShare > 0);
    vip->text = "VIP +" + UIManager::SetNut(reward.vipShare);
  }
}

void ShowRewards(Object& parent, const std::vector<GiftPanelReward>& rewards, const std::string& tileTemplate) {
  parent.DestroyChildren();
  std::map<GiftRewardType, RewardTile*> tiles;
  for (const GiftPanelReward& reward : rewards) {
    if (!RewardLook::Of(reward).picture) continue;
    // A new kind gets a null pointer here, and the reference lets the next line store the created
    // tile in the map.
    RewardTile*& tile = tiles[reward.giftRewardType];
    if (!tile) tile = &Instantiate(tileTemplate, &parent).Get<RewardTile>();
    tile->Show(reward);
  }
}

}  // namespace veloria
