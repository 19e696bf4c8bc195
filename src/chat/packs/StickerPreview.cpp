/*
 * Fills a group of images with random stickers of one pack. A new pack first turns the images back
 * into placeholders; the real stickers follow when StickerUtil delivers the pack, at once or after
 * a download. If that fails, a button appears that starts the same path again.
 */
#include "chat/packs/StickerPreview.h"

#include "base/FindBy.h"
#include "chat/packs/StickerHelper.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFiles.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

VELORIA_COMPONENT(StickerPreview)

void StickerPreview::Describe(Type& type) {
  VELORIA_FIELDS(StickerPreview, stickers_);
  VELORIA_OPERATIONS(StickerPreview, Download);
}

void StickerPreview::ShowOn(Image& image, int packId) {
  Object& place = image.GetObject();
  StickerPreview* preview = place.Find<StickerPreview>();
  if (!preview && packId < 0) return;
  if (!preview) {
    preview = &place.Add<StickerPreview>();
    preview->stickers_ = {image};
  }
  preview->SetData(packId);
}

void StickerPreview::SetData(int packId) {
  packId_ = packId;
  SetStickerItemsToDefault();
  const StickerUtil::Pack* pack = FindBy(Catalogues::Get().stickerPacks, &StickerUtil::Pack::id, packId);
  if (!pack) return;
  // The answer can come after the preview is gone or has been given another pack. Both callbacks
  // ask this before they touch `this`, so a late answer for pack 3 can't overwrite pack 5.
  const auto isWanted = [self = Ref<StickerPreview>(this), packId] { return self && self->packId_ == packId; };
  StickerUtil::InitStickerWithoutQueue(
      *pack, {},
      [this, isWanted](const StickerUtil::Pack& loaded) {
        if (isWanted()) SetStickerItems(loaded);
      },
      [this, isWanted](const std::string&) {
        if (isWanted()) OfferDownload();
      });
}

void StickerPreview::SetStickerItems(const StickerUtil::Pack& pack) {
  std::vector<AssetBundlePack::StickerItem> items = pack.stickerItems;
  // A pack with fewer stickers than places leaves the placeholders in all of them.
  if (items.size() < stickers_.size()) return;
  for (std::size_t i = 0; i < stickers_.size(); ++i) {
    // Swaps place i with itself or a later one, so stickers that were already picked stay put and
    // no entry of the list is shown twice.
    std::swap(items[i],
              items[i + static_cast<std::size_t>(World::Get().random.Range(0, static_cast<int>(items.size() - i)))]);
    stickers_[i]->picture = items[i].sprite;
  }
}

void StickerPreview::Update() {
  if (packId_ >= 0) StickerHelper::instance->arePreviewed = true;
}

void StickerPreview::SetStickerItemsToDefault() {
  for (const Ref<Image>& sticker : stickers_) sticker->picture = AssetBundleManager::instance->missingStickerIcon;
  if (download_) download_->SetActive(false);
}

void StickerPreview::OfferDownload() {
  if (!download_) download_ = BuildPart("main/sticker-again", GetObject());
  download_->SetActive(true);
}

}  // namespace veloria
