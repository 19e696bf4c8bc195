#pragma once

#include <functional>
#include <vector>

#include "games/maps/OnlineDoor.h"
#include "rooms/lobby/CategoryItem.h"

namespace veloria {

class OnlineUIManager;

// Opens the lists of maps on which the player can play, offline or online. Also manages the tabs by which they choose
// one of the offline games.
class CategoryManager : public Component, public Lobby {
 public:
  static inline Ref<CategoryManager> instance;

  Ref<Object> offlineCategoryContent;  // the object that contains a tab for each offline game
  std::vector<Ref<CategoryItem>> offlineCategoryItems;
  Ref<Object> onlineLobby;

  void InitOfflineCategories(std::vector<CategoryModel> categories);
  // Updates the tabs of the offline games after the maps or the player's level have changed. If no game is selected
  // yet, selects the first one that the player can play.
  void CheckOfflineCategoryItems();
  void OnClickOfflineCategory(int categoryIndex, MapType mapType);
  // Selects an offline game, and scrolls the list of its game maps to one of them. `mapIndex` is the index of this map
  // in the list of all offline maps.
  void GotoOfflineMap(MapType mapType, int mapIndex);

  // Opens the online lobby from the menu, after connecting to the server and checking that the player may enter.
  void PlayOnline();
  // Opens the online lobby, and goes to one game map there. `mapIndex` is its index in the list of all online maps.
  void GotoMap(MapType mapType, int mapIndex);
  void OpenGame(MapType game) override;
  void ShowMap(const OnlineGameModeInfo& map) override;
  void StartMap(const OnlineGameModeInfo& map) override;
  void AcceptTalkRules(std::function<void()> onDone) override;
  // Buttons in other parts of the program call these functions. The first one scrolls the list of offline game maps to
  // its second card, the second one goes to the online game Uno, and the third one starts an online duel.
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
