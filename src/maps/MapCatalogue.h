#pragma once

#include <vector>

#include "maps/CategoryModel.h"
#include "maps/OfflineGameModeInfo.h"
#include "settings/Challenge.h"

namespace veloria {

// The games and maps as the server tunes them. The game ships maps of its own, so that there is something to play
// before the first configuration has come.
class MapCatalogue {
 public:
  // Every offline map, by its index.
  static inline std::vector<OfflineMapRecord> offlineGameModeInfo;
  // The kinds of games that are played offline.
  static inline std::vector<CategoryModel> offlineCategories;

  // Reads both anew. What is wrong is logged and costs that entry at most.
  static void Read();

 private:
  static void ReadMaps(const std::vector<Challenge>& records);
};

}  // namespace veloria
