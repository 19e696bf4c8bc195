#pragma once

#include <functional>

#include "engine/Component.h"
#include "rooms/lobby/CategoryItem.h"

namespace veloria {

class OnlineMaps;
struct OnlineGameModeInfo;

// The online lobby. It shows the games that can be played with others, and how many people play them, and leads to
// their maps.
class OnlineUIManager : public Component {
 public:
  Ref<Object> categoryContent;    // the object that contains the tiles of the games in the online lobby
  Ref<CategoryItem> hotCategory;  // the wide tile above the others, for the game that is recommended at the moment
  Ref<Text> allPlayers;
  Ref<Object> allPlayersBox;
  Ref<Object> pingObj;

  std::vector<Ref<CategoryItem>> categoryItems;  // the tiles of all games, one for each

  void OpenOnlineGamePanel();
  // Updates the games' tiles in the lobby after the list of maps or the player's level has changed.
  void CheckCategoryItems();
  // Called when the player taps a game. Opens it, or tells why it is closed.
  void TapCategory(MapType mapType);
  void ShowMaps(MapType mapType);
  // Shows the maps of a game, beginning with this one.
  void ShowMap(const OnlineGameModeInfo& map);
  // Connects to the server of a game and shows its maps. Then calls `onDone`.
  void RejoinToCategory(MapType mapType, std::function<void()> onDone = {});
  // Connects to the server of a game and goes to one of its maps. `mapIndex` is the map's place in the whole catalogue.
  void GotoMap(MapType mapType, int mapIndex);
  // Begins a game on this map without asking the player anything. This works even if the map is closed to the player
  // for some minutes because they have left a game there.
  void StartMap(const OnlineGameModeInfo& map);

  void Awake() override;
  // Lets the tiles of the games appear one after another.
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void InitCategories();
  // Opens or closes each game's tile in the lobby, as the server says.
  void TuneCategories();
  void ShowCounters();
  // Opens the tile for duels between clans if a season is running and the player is in a clan. Otherwise the tile shows
  // why it is closed.
  void InitDuelsMode();
  Routine PlayCategoryAnimation();
  OnlineMaps& Maps();
  const CategoryItem* FindCategory(MapType mapType) const;

  Ref<OnlineMaps> maps_;
};

}  // namespace veloria
