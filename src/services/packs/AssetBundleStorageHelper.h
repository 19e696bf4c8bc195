#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "services/packs/AssetBundlePack.h"
#include "settings/Challenge.h"

namespace veloria {

class PackLoad;

// Fetches the content packs that the configuration lists, keeps them on the device, and merges them into the shared
// pack. It lives in the start-up scene and stays, since the chat fetches its sticker packs here too.
class AssetBundleStorageHelper : public Component {
 public:
  static inline Ref<AssetBundleStorageHelper> Instance;

  std::vector<std::string> assetBundleVersions;  // packs whose content ships with the game

  void Awake() override;
  static void Describe(Type& type);

  // The name of the pack that was opened for the start's picture, and what the pass takes over from there.
  static inline std::pair<std::string, std::shared_ptr<PackLoad>> opened;

  // The start-up's pass over all packs. `onDone` is called once, however it ends. What takes longer is opened later.
  void AssetConfig(std::function<void()> onDone);
  // That pass found no network, so no pack was opened.
  bool AreAllClosed() const { return areAllClosed_; }

  using OnSticker = std::function<void(const AssetBundlePack::StickerPack&)>;
  // Fetches one sticker pack, keeps and opens it. Run it on the component that needs it.
  static Routine DownloadStickerBundle(std::string baseUrl, int packId, std::function<void(float)> inProgress,
                                       OnSticker onDone, std::function<void(const std::string&)> onError);
  // Opens a sticker pack from the device. One that doesn't open is deleted, so that it can be fetched anew.
  static Routine LoadStickerBundle(int packId, OnSticker onDone, std::function<void()> onError);
  static bool IsStickerPackDownloaded(int packId);

 private:
  using Step = Challenge::Step;
  struct Pass;
  Routine Configure(std::shared_ptr<Pass> pass);
  Routine OpenLate(std::shared_ptr<Pass> pass);
  Routine Download(std::shared_ptr<Pass> pass);
  Routine Download(Step step, std::size_t index, std::size_t count, std::shared_ptr<Pass> pass);
  Routine Load(Step step, std::size_t index, std::size_t count);

  bool areAllClosed_ = false;
  RoutineHandle late_;
};

}  // namespace veloria
