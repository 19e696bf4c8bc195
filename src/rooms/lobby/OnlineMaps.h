#pragma once

#include "rooms/lobby/MapList.h"

namespace veloria {

class OnlineGameMode;
struct CategoryModel;

// The list of the online maps of one game. The cards are made when the list is first opened.
class OnlineMaps : public MapList {
 public:
  Ref<Object> gameModeParent;  // contains the cards of the online maps
  Ref<Translation> title;
  Ref<Object> tutorialBtn;  // the button that opens the rules of the game
  Ref<Translation> startWords;

  std::vector<Ref<OnlineGameMode>> gameModes;

  void OpenCategory(const CategoryModel& category, int categoryIndex);
  void ShowCounters();
  // Clans compete at one game in each season. Opens the map for duels at this game, and closes the maps for duels at
  // other games.
  void SwitchDuelsMode(MapType duelType);
  OnlineGameMode* FindCard(const std::string& mapId) const;

  void Awake() override;
  void Start() override { FollowList(); }
  void OnEnable() override { ShowState(); }
  static void Describe(Type& type);

 private:
  void ShowStart() override;
  // The list doesn't open at tables that players make, where one has to wait for others.
  bool Suits(const MapCard& card) const override;
  // The map whose card is in the middle of the list, or null.
  const OnlineGameMode* PresentMap() const;
  // The game whose rules the button for the rules shows. In the list of clan duels it is the game of the map in the
  // middle of the screen.
  MapType Game() const;
  void MakeCards(MapType mapType);
  void ShowRules();
  // If the match server can't be reached, covers the cards of its maps with a notice, so that the player can't enter
  // them.
  void CoverMatches();

  std::set<MapType> made_;
  // The last card in the list of online maps, which says that new maps will come.
  Ref<Object> mapComingSoon_;
  MapType open_ = MapType::None;
  // The usual text of the start button. For talk rooms, where people only talk, the button has another text.
  Words play_;
};

}  // namespace veloria
