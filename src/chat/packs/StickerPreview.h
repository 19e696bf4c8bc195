#pragma once

#include "chat/packs/StickerUtil.h"
#include "engine/Component.h"

namespace veloria {

class Image;

// A few stickers of a pack that is offered or given, drawn at random. Stickers that aren't on this device are fetched;
// others stand in for them meanwhile, and if the fetching has failed, a mark on them tries again.
class StickerPreview : public Component {
 public:
  // Shows one sticker of this pack on a picture that can show other things, too; -1 lets the picture show those again.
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
  Ref<Object> download_;  // a button that repeats a failed download
};

}  // namespace veloria
