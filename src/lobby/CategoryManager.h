#pragma once

#include <set>
#include <vector>

#include "lobby/CategoryItem.h"
#include "maps/OfflineGameModeInfo.h"

namespace veloria {

// The kinds of games in the offline lobby, and which of them has its maps listed.
class CategoryManager : public Component {
 public:
  static inline Ref<CategoryManager> Instance;

  Ref<Object> offlineCategoryContent;  // holds the tabs
  std::vector<Ref<CategoryItem>> offlineCategoryItems;

  void InitOfflineCategories(std::vector<CategoryModel> categories);
  // Brings the tabs in line with the maps and the player's level, and opens the first one that can be played when none
  // is open.
  void CheckOfflineCategoryItems();
  // Lists the maps of one kind of game, beginning where the player left them; at first with the dearest that the player
  // may enter.
  void OnClickOfflineCategory(int categoryIndex, MapType mapType);
  // The same, at one map; `mapIndex` is its place in the whole catalogue.
  void GotoOfflineMap(MapType mapType, int mapIndex);

  void Awake() override { Instance = this; }
  static void Describe(Type& type);

 private:
  // The first time that a category is opened, it begins at the last map that the player may enter and can pay for.
  void OpenAtBestMap(int categoryIndex, const std::vector<const OfflineGameModeInfo*>& maps);

  int openIndex_ = 0;
  std::set<int> visited_;
};

}  // namespace veloria
