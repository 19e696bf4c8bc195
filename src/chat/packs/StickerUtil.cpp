/*
 * Delivers a sticker pack from memory, from storage or by download, and merges requests for the
 * same pack that overlap. Callers line up in the `waiting` list of StickerHelper; the first one
 * starts the loading, and its end answers them all.
 */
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
  using Waiter = StickerHelper::Waiter;
  std::vector<Waiter>& all = StickerHelper::instance->waiting[pack.id];
  all.push_back({std::move(onData), std::move(onError)});
  // Someone else has already started loading this pack. This caller only waits, and its
  // `onBeforeDownload` isn't called.
  if (all.size() > 1) return;
  const auto tell = [id = pack.id](const std::function<void(const Waiter&)>& news) {
    // Takes the list out before the calls, so a callback that asks for the same pack again starts
    // a new loading instead of growing the list under this loop.
    for (const Waiter& waiter : std::exchange(StickerHelper::instance->waiting[id], {})) news(waiter);
  };
  const auto take = [tell](const Pack& loaded) {
    const Pack here = StickerHelper::instance->Install(loaded);
    tell([&](const Waiter& waiter) {
      if (waiter.onData) waiter.onData(here);
    });
  };
  const auto fail = [tell](const std::string& problem) {
    tell([&](const Waiter& waiter) {
      if (waiter.onError) waiter.onError(problem);
    });
  };
  if (Storage::IsStickerPackDownloaded(pack.id)) {
    StickerHelper::instance->StartRoutine(Storage::LoadStickerBundle(pack.id, take, [fail] { fail("Load Failed"); }));
    return;
  }
  if (onBeforeDownload) onBeforeDownload();
  StickerHelper::instance->StartRoutine(Storage::DownloadStickerBundle(pack.baseUrl, pack.id, {}, take, fail));
}

}  // namespace veloria
