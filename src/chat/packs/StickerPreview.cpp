#include "chat/packs/StickerPreview.h"

#include "base/FindBy.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

VELORIA_COMPONENT(StickerPreview)

void StickerPreview::Describe(Type& type) { type.Field("stickers", &StickerPreview::stickers_); }

void StickerPreview::SetData(int packId) {
  packId_ = packId;
  SetStickerItemsToDefault();
  const StickerUtil::Pack* pack = FindBy(Catalogues::Get().stickerPacks, &StickerUtil::Pack::id, packId);
  if (!pack) return;
  StickerUtil::InitStickerWithoutQueue(*pack, {},
                                       [self = Ref<StickerPreview>(this)](const StickerUtil::Pack& loaded) {
                                         if (self && self->packId_ == loaded.id) self->SetStickerItems(loaded);
                                       },
                                       {});
}

void StickerPreview::SetStickerItems(const StickerUtil::Pack& pack) {
  std::vector<AssetBundlePack::StickerItem> items = pack.stickerItems;
  if (items.size() < stickers_.size()) return;
  for (std::size_t i = 0; i < stickers_.size(); ++i) {
    std::swap(items[i],
              items[i + static_cast<std::size_t>(World::Get().random.Range(0, static_cast<int>(items.size() - i)))]);
    stickers_[i]->picture = items[i].sprite;
  }
}

void StickerPreview::SetStickerItemsToDefault() {
  for (const Ref<Image>& sticker : stickers_) sticker->picture = AssetBundleManager::Instance->missingStickerIcon;
}

}  // namespace veloria
