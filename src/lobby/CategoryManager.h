#pragma once

#include <vector>

#include "lobby/CategoryItem.h"
#include "maps/OnlineDoor.h"

namespace veloria {

class OnlineUIManager;

// The way into both lobbies: the kinds of games that are played offline, which of them has its maps listed, and the
// online lobby.
class CategoryManager : public Component, public Lobby {
 public:
  static inline Ref<CategoryManager> Instance;

  Ref<Object> offlineCategoryContent;  // holds the tabs
  std::vector<Ref<CategoryItem>> offlineCategoryItems;
  Ref<Object> onlineLobby;  // where that one is built

  void InitOfflineCategories(std::vector<CategoryModel> categories);
  // Brings the tabs in line with the maps and the player's level, and opens the first one that can be played when none
  // is open.
  void CheckOfflineCategoryItems();
  void OnClickOfflineCategory(int categoryIndex, MapType mapType);
  // Lists the maps of a kind of game and goes to one of them; `mapIndex` is its place in the whole catalogue.
  void GotoOfflineMap(MapType mapType, int mapIndex);

  // From the menu to the online lobby, when online play lets the player in.
  void PlayOnline();
  // The same, and on to one map; `mapIndex` is its place in the whole catalogue.
  void GotoMap(MapType mapType, int mapIndex);
  void OpenGame(MapType game) override;
  void StartMap(const OnlineGameModeInfo& map) override;
  void AcceptTalkRules(std::function<void()> onDone) override;
  // Shortcuts for keys anywhere: the offline list moves to its second map; the player comes to the game of sevens, or
  // right into a duel.
  void GotoFristMap();
  void GotoUnoMap();
  void GotoDuelMap();
  // The online lobby, built when it is first wanted.
  OnlineUIManager& Online();

  void Awake() override;
  static void Describe(Type& type);

 private:
  int openIndex_ = 0;
};

}  // namespace veloria
