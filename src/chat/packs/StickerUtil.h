#pragma once

#include <functional>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

class StickerUtil {
 public:
  using Pack = AssetBundlePack::StickerPack;
  // Calls `onData` with a sticker pack as soon as its stickers are on this device, and downloads them first if
  // necessary. This download doesn't wait for others in the queue. Each callback may be missing.
  static void InitStickerWithoutQueue(const Pack& pack, std::function<void()> onBeforeDownload,
                                      std::function<void(const Pack&)> onData,
                                      std::function<void(const std::string&)> onError);
};

}  // namespace veloria
