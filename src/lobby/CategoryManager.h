#pragma once

#include <vector>

#include "lobby/CategoryItem.h"
#include "maps/OnlineDoor.h"

namespace veloria {

class OnlineUIManager;

// Opens the lists of maps on which the player can play, offline or online. Also manages the tabs by which they choose
// one of the offline games.
class CategoryManager : public Component, public Lobby {
 public:
  static inline Ref<CategoryManager> Instance;

  Ref<Object> offlineCategoryContent;  // the object that contains a tab for each offline game
  std::vector<Ref<CategoryItem>> offlineCategoryItems;
  Ref<Object> onlineLobby;  // the object in which the online lobby is built

  void InitOfflineCategories(std::vector<CategoryModel> categories);
  // Updates the tabs of the offline games after the maps or the player's level have changed. If no game is selected
  // yet, selects the first one that the player can play.
  void CheckOfflineCategoryItems();
  void OnClickOfflineCategory(int categoryIndex, MapType mapType);
  // Selects an offline game and scrolls to one of its maps. `mapIndex` is the index of the map in the list of all maps.
  void GotoOfflineMap(MapType mapType, int mapIndex);

  // Opens the online lobby from the menu, after connecting to the server and checking that the player may enter.
  void PlayOnline();
  // Opens the online lobby at one map. `mapIndex` is its place in the whole catalogue.
  void GotoMap(MapType mapType, int mapIndex);
  void OpenGame(MapType game) override;
  void ShowMaps(MapType game) override;
  void StartMap(const OnlineGameModeInfo& map) override;
  void AcceptTalkRules(std::function<void()> onDone) override;
  // Buttons in other parts of the game call these functions to open the second offline map, the online game Uno, or an
  // online duel.
  void GotoFirstMap();
  void GotoUnoMap();
  void GotoDuelMap();
  // The online lobby. It is built when it is first needed.
  OnlineUIManager& Online();

  void Awake() override;
  static void Describe(Type& type);

 private:
  int openIndex_ = 0;
};

}  // namespace veloria
