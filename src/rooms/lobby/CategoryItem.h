#pragma once

#include <functional>

#include "engine/Component.h"
#include "engine/ui/Language.h"
#include "games/maps/CategoryModel.h"
#include "games/maps/MapInfo.h"

namespace veloria {

class Image;
class Text;
class Translation;

// A button for one of the games, such as Hokm or Ludo. Below the list of offline maps it is a tab, and in the online
// lobby it is a tile.
class CategoryItem : public Component, public LanguageListener {
 public:
  // The reasons why a game may be closed for the player. For each of them, `covers` has an object in the same order,
  // which is then shown over the game's tile.
  enum Cover { LevelNeed, ComingSoon, UnderMaintain, NoFlight, NoSeason, NoClan, NoClanInfo, CoverCount };

  CategoryModel model;
  int categoryIndex = 0;  // the position of the game in the lobby, counted from 1
  int levelNeed = 0;      // the lowest player level at which any map of this game is open
  bool hasMaps = false;

  Ref<Image> iconImage;
  Ref<Translation> title;
  Ref<Text> titleText;
  Ref<Object> current;  // marks the tab of the game that is selected now
  Ref<Object> locked;   // the lock on the tile or tab of a game that the player can't open
  std::vector<Ref<Object>> covers;
  Ref<Text> levelNeedText;
  Ref<Object> texts;  // contains the labels that show how many people are playing this game
  Ref<Text> totalPlayersText;
  Ref<Text> totalTablesText;

  // Called when the player taps a game that can be opened.
  std::function<void(const CategoryItem&)> open;

  void Init(int index, CategoryModel category, bool isHot = false);
  // Searches a list of game maps for those of this game. Finds out whether there are any, and the lowest player level
  // at which one of them is open.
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
  // Used for the tile of the games between clans. Sets the reason why the player can't take part in them, which the
  // tile then shows. `CoverCount` means that there is no such reason.
  void SetDisableCoverReason(Cover reason);
  // Tells on this tile when the next season of clan wars begins, such as "In 23 hours". The texts are empty if nobody
  // knows yet.
  void TellNextSeason(const Words& time);

  void OnClickCategory();
  void OnEnable() override;
  // Resets the tile's size. The tile may be hidden in the middle of an animation that changes its size.
  void OnDisable() override { GetObject().SetLocalScale({1, 1, 1}); }
  static void Describe(Type& type);

 private:
  Routine PopUp();
  Cover PresentCover(int playerLevel) const;

  Cover clanCover_ = CoverCount;
  Words nextSeason_;
  bool isHotTile_ = false;
  bool hasCounters_ = false;
};

}  // namespace veloria
