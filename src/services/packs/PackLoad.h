#pragma once

#include <future>
#include <optional>
#include <string>
#include <vector>

#include "base/OutsideWork.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

// Opens a pack's file on another thread. A routine can wait for it: `co_await load`.
class PackLoad {
 public:
  explicit PackLoad(std::string path);

  bool IsDone() const;
  // The content packs that were read from the file. May be called only when `IsDone` is true. Throws Error if the file
  // is damaged or incomplete.
  std::vector<AssetBundlePack> Packs() const { return packs_.get(); }

 private:
  // Exists until somebody has seen that the packs are there. Tests that run the game faster than real time slow down
  // meanwhile.
  mutable std::optional<OutsideWork> awaited_{std::in_place};
  std::shared_future<std::vector<AssetBundlePack>> packs_;
};

}  // namespace veloria
