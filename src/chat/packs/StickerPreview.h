#pragma once

#include "chat/packs/StickerUtil.h"
#include "engine/Component.h"

namespace veloria {

class Image;

// A few stickers of a pack that is offered or given, drawn by lot. While they aren't here, others stand in for them.
class StickerPreview : public Component {
 public:
  void SetData(int packId);
  void SetStickerItems(const StickerUtil::Pack& pack);
  void SetStickerItemsToDefault();

  static void Describe(Type& type);

 private:
  int packId_ = -1;
  std::vector<Ref<Image>> stickers_;
};

}  // namespace veloria
