#pragma once

#include "engine/Component.h"
#include "lobby/CategoryItem.h"

namespace veloria {

class OnlineMaps;
struct OnlineGameModeInfo;

// The online lobby: the kinds of games that are played with others, how many people play them, and the way to their
// maps.
class OnlineUIManager : public Component {
 public:
  Ref<Object> categoryContent;  // holds the tiles
  Ref<CategoryItem> hotCategory;
  Ref<Text> allPlayers;
  Ref<Object> allPlayersObj;
  Ref<Object> pingObj;

  std::vector<Ref<CategoryItem>> categoryItems;

  void OpenOnlineGamePanel();
  // Brings the tiles in line with the maps and the player's level.
  void CheckCategoryItems();
  // The tap on a kind of game, which leads there or tells why it is closed.
  void TapCategory(MapType mapType);
  // To the maps of one kind of game, over its server; `onDone` is called when they are shown.
  void RejoinToCategory(MapType mapType, std::function<void()> onDone = {});
  // The same, at one map; `mapIndex` is its place in the whole catalogue.
  void GotoMap(MapType mapType, int mapIndex);
  // Goes there and begins, without questions and though it may cool down.
  void StartMap(const OnlineGameModeInfo& map);

  void Awake() override;
  // The tiles come one after the other.
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  void InitCategories();
  // Takes over what the back end says now about single categories.
  void TuneCategories();
  void ShowCounters();
  // Opens the wars of the clans to players who may take part.
  void InitDuelsMode();
  Routine PlayCategoryAnimation();
  OnlineMaps& Maps();

  Ref<OnlineMaps> maps_;
};

}  // namespace veloria
