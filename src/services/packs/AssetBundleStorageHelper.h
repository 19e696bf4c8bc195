#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "services/packs/AssetBundlePack.h"
#include "services/settings/Challenge.h"

namespace veloria {

class PackLoad;

// Downloads the content packs that the configuration lists, keeps them on the device, and merges them into the shared
// pack. This component begins in the start-up scene. It stays afterwards, because the chat uses it to download sticker
// packs.
class AssetBundleStorageHelper : public Component {
 public:
  static inline Ref<AssetBundleStorageHelper> instance;

  // The names of packs that needn't be downloaded, because the game already contains them.
  std::vector<std::string> assetBundleVersions;

  void Awake() override;
  static void Describe(Type& type);

  // The content pack that was already opened to show its picture on the start-up screen, with its name. It is kept so
  // that its file needn't be read twice.
  static inline std::pair<std::string, std::shared_ptr<PackLoad>> opened;

  // How far the game is with its content packs.
  struct Progress {
    float part = 0;  // of all packs, from 0 to 1
    Words title;     // what happens now, such as "Downloading"
    Words sizes;     // how much is downloaded, and of how much; empty while packs are opened
  };
  static inline Event<const Progress&> progressed;

  // Downloads and opens all content packs when the game starts. `onDone` is called even if that fails or takes too
  // long; late packs are opened afterwards.
  void AssetConfig(std::function<void()> onDone);
  // Whether no content pack was opened at the start, because there was no network.
  bool WasOffline() const { return wasOffline_; }

  using OnSticker = std::function<void(const AssetBundlePack::StickerPack&)>;
  // Downloads a sticker pack, stores it on the device, and opens it.
  static Routine DownloadStickerBundle(std::string baseUrl, int packId, std::function<void(float)> inProgress,
                                       OnSticker onDone, std::function<void(const std::string&)> onError);
  // Opens a sticker pack that is on the device. If that fails, the file is deleted, so that it can be downloaded again.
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

  bool wasOffline_ = false;
  RoutineHandle late_;
};

}  // namespace veloria
