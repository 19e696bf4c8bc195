#pragma once

#include <functional>

#include "engine/Component.h"
#include "engine/ui/Language.h"
#include "maps/CategoryModel.h"
#include "maps/MapInfo.h"

namespace veloria {

class Image;
class Text;
class Translation;

// One kind of game: the tab below the offline maps, or the tile of the online lobby.
class CategoryItem : public Component, public LanguageListener {
 public:
  // What covers a tile that can't be opened, in the order of `covers`.
  enum Cover { LevelNeed, ComingSoon, UnderMaintain, NoFlight, NoSeason, NoClan, NoClanInfo, CoverCount };

  CategoryModel model;
  int categoryIndex = 0;  // from 1
  int levelNeed = 0;      // that of its easiest map
  bool hasMaps = false;

  Ref<Image> iconImage;
  Ref<Translation> title;
  Ref<Text> titleText;
  Ref<Object> current;  // shown on the tab whose maps are listed
  Ref<Object> locked;   // shown when it can't be opened
  std::vector<Ref<Object>> covers;
  Ref<Text> levelNeedText;
  Ref<Object> texts;  // the counters
  Ref<Text> totalPlayersText;
  Ref<Text> totalTablesText;

  // Called with a tap on one that can be opened.
  std::function<void(const CategoryItem&)> open;

  void Init(int index, CategoryModel category, bool isHot = false);
  // Looks for its maps among all; `maps` holds pointers to them.
  template <typename Maps>
  void FindMaps(const Maps& maps) {
    hasMaps = false;
    for (const auto& map : maps) {
      if (!map->isEnable || map->mapType != model.categoryType) continue;
      levelNeed = hasMaps ? std::min(levelNeed, map->lvlNeed) : map->lvlNeed;
      hasMaps = true;
    }
  }
  void OnLanguage() override;
  // What the player may do with it now.
  void Refresh(int playerLevel);
  void ShowCurrent(bool isCurrent);
  void SetCounters(int totalPlayers, int totalTables);
  bool CanOpen(int playerLevel) const;
  // What keeps the player from the wars of the clans; CoverCount lets him in.
  void SetDisableCoverReason(Cover reason);

  void OnClickCategory();
  // It may have been on its way to its full size.
  void OnDisable() override { GetObject().SetLocalScale({1, 1, 1}); }
  static void Describe(Type& type);

 private:
  Cover PresentCover(int playerLevel) const;

  Cover clanCover_ = CoverCount;
  bool isHotTile_ = false;
  bool hasCounters_ = false;
};

}  // namespace veloria
