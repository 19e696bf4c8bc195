#pragma once

#include "chat/packs/StickerUtil.h"
#include "engine/Component.h"

namespace veloria {

class Image;

// A few stickers of a pack that is offered or given, drawn by lot. What isn't here is fetched; others stand in for it
// meanwhile, and when that has failed, a mark on them tries again.
class StickerPreview : public Component {
 public:
  // One sticker on a picture that shows other things, too; with -1 it does so again.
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
  Ref<Object> download_;  // the mark
};

}  // namespace veloria
