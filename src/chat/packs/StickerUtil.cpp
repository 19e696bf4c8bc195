#include "chat/packs/StickerUtil.h"

#include "chat/packs/StickerHelper.h"
#include "services/packs/AssetBundleStorageHelper.h"

namespace veloria {

void StickerUtil::InitStickerWithoutQueue(const Pack& pack, std::function<void()> onBeforeDownload,
                                          std::function<void(const Pack&)> onData,
                                          std::function<void(const std::string&)> onError) {
  using Storage = AssetBundleStorageHelper;
  if (pack.contentType == AssetBundlePack::StickerContentType::Bundle) {
    if (onData) onData(pack);
    return;
  }
  const auto take = [onData](const Pack& loaded) {
    StickerHelper::Instance->Install(loaded);
    if (onData) onData(loaded);
  };
  const auto fail = [onError](const std::string& problem) {
    if (onError) onError(problem);
  };
  if (Storage::IsStickerPackDownloaded(pack.id)) {
    StickerHelper::Instance->StartRoutine(Storage::LoadStickerBundle(pack.id, take, [fail] { fail("Load Failed"); }));
    return;
  }
  if (onBeforeDownload) onBeforeDownload();
  StickerHelper::Instance->StartRoutine(Storage::DownloadStickerBundle(pack.baseUrl, pack.id, {}, take, fail));
}

}  // namespace veloria
