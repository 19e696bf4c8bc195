#pragma once

#include "chat/packs/StickerUtil.h"
#include "engine/Component.h"

namespace veloria {

class Image;

// Shows some random stickers of a pack that the player can buy or has been given. Stickers that aren't on this device
// are downloaded, and placeholders are shown until then. If the download fails, a button lets the player try again.
class StickerPreview : public Component {
 public:
  // Shows a sticker of this pack in the given image. With -1 as the pack's id, the image no longer shows a sticker.
  static void ShowOn(Image& image, int packId);
  void SetData(int packId);
  void SetStickerItems(const StickerUtil::Pack& pack);
  void Download() { SetData(packId_); }
  void Update() override;

  static void Describe(Type& type);

 private:
  void SetStickerItemsToDefault();
  void OfferDownload();

  int packId_ = -1;
  std::vector<Ref<Image>> stickers_;
  Ref<Object> download_;  // in the preview of a sticker pack: the button that repeats a failed download
};

}  // namespace veloria
