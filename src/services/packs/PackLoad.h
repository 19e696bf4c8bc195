#pragma once

#include <future>
#include <string>
#include <vector>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// The opening of a pack file on another thread, which a routine can wait for: `co_await load`.
class PackLoad {
 public:
  explicit PackLoad(std::string path);

  bool IsDone() const { return packs_.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
  // Once it is done: the packs of the file. Throws Error when it is damaged, or names what it doesn't hold.
  std::vector<AssetBundlePack> Packs() const { return packs_.get(); }

 private:
  std::shared_future<std::vector<AssetBundlePack>> packs_;
};

}  // namespace veloria
