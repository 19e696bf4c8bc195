#pragma once

#include <future>
#include <string>
#include <vector>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// Opens a pack's file on another thread. A routine can wait for it: `co_await load`.
class PackLoad {
 public:
  explicit PackLoad(std::string path);

  bool IsDone() const { return packs_.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
  // The content packs that were read from the file. May be called only when `IsDone` is true. Throws Error if the file
  // is damaged or incomplete.
  std::vector<AssetBundlePack> Packs() const { return packs_.get(); }

 private:
  std::shared_future<std::vector<AssetBundlePack>> packs_;
};

}  // namespace veloria
