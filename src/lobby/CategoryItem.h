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

// A kind of game. It is a tab below the offline maps, or a tile in the online lobby.
class CategoryItem : public Component, public LanguageListener {
 public:
  // The reasons why a game's tile can't be opened. `covers` has an object for each reason, in this order.
  enum Cover { LevelNeed, ComingSoon, UnderMaintain, NoFlight, NoSeason, NoClan, NoClanInfo, CoverCount };

  CategoryModel model;
  int categoryIndex = 0;  // the number of the game in the lobby, counted from 1
  int levelNeed = 0;      // the player level that the game's easiest map requires
  bool hasMaps = false;

  Ref<Image> iconImage;
  Ref<Translation> title;
  Ref<Text> titleText;
  Ref<Object> current;  // marks the tab whose maps are listed now
  Ref<Object> locked;   // shown if the game can't be opened
  std::vector<Ref<Object>> covers;
  Ref<Text> levelNeedText;
  Ref<Object> texts;  // contains the texts with the numbers of players
  Ref<Text> totalPlayersText;
  Ref<Text> totalTablesText;

  // Called when the player taps a game that can be opened.
  std::function<void(const CategoryItem&)> open;

  void Init(int index, CategoryModel category, bool isHot = false);
  // Finds the game's maps in a list of pointers to maps.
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
  // Shows whether the player can open the game now.
  void Refresh(int playerLevel);
  void ShowCurrent(bool isCurrent);
  void SetCounters(int totalPlayers, int totalTables);
  bool CanOpen(int playerLevel) const;
  // Sets the reason why the player can't take part in the wars of the clans. `CoverCount` stands for no reason.
  void SetDisableCoverReason(Cover reason);

  void OnClickCategory();
  // Resets the tile's size, because its animation may have been running when it was hidden.
  void OnDisable() override { GetObject().SetLocalScale({1, 1, 1}); }
  static void Describe(Type& type);

 private:
  Cover PresentCover(int playerLevel) const;

  Cover clanCover_ = CoverCount;
  bool isHotTile_ = false;
  bool hasCounters_ = false;
};

}  // namespace veloria
