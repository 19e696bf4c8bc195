#pragma once

#include <vector>

#include "lobby/CategoryItem.h"
#include "maps/OnlineDoor.h"

namespace veloria {

class OnlineUIManager;

// Leads into both lobbies. Knows the kinds of games that can be played offline, and whose maps are listed now.
class CategoryManager : public Component, public Lobby {
 public:
  static inline Ref<CategoryManager> Instance;

  Ref<Object> offlineCategoryContent;  // contains the tabs of the offline games
  std::vector<Ref<CategoryItem>> offlineCategoryItems;
  Ref<Object> onlineLobby;  // the object in which the online lobby is built

  void InitOfflineCategories(std::vector<CategoryModel> categories);
  // Updates the tabs for the present maps and the player's level. If no tab is open, opens the first one that can be
  // played.
  void CheckOfflineCategoryItems();
  void OnClickOfflineCategory(int categoryIndex, MapType mapType);
  // Lists the maps of a game and goes to one of them. `mapIndex` is its place in the whole catalogue.
  void GotoOfflineMap(MapType mapType, int mapIndex);

  // Opens the online lobby from the menu, after connecting to the server and checking that the player may enter.
  void PlayOnline();
  // Opens the online lobby at one map. `mapIndex` is its place in the whole catalogue.
  void GotoMap(MapType mapType, int mapIndex);
  void OpenGame(MapType game) override;
  void StartMap(const OnlineGameModeInfo& map) override;
  void AcceptTalkRules(std::function<void()> onDone) override;
  // Shortcuts for buttons anywhere. They lead to the second map in the offline list, to Uno, or directly to a duel.
  void GotoFristMap();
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
