#pragma once

#include <functional>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

class StickerUtil {
 public:
  using Pack = AssetBundlePack::StickerPack;
  // Calls back with the pack and its stickers: at once when they are on this device, else as soon as they have been
  // fetched or opened, whatever else is in the queue. Each callback may be missing.
  static void InitStickerWithoutQueue(const Pack& pack, std::function<void()> onBeforeDownload,
                                      std::function<void(const Pack&)> onData,
                                      std::function<void(const std::string&)> onError);
};

}  // namespace veloria
