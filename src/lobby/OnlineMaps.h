#pragma once

#include "lobby/MapList.h"

namespace veloria {

class OnlineGameMode;
class Text;
struct CategoryModel;

// The list of the online maps of one game. The cards are made when the list is first opened.
class OnlineMaps : public MapList {
 public:
  Ref<Object> gameModeParent;  // contains the cards of the online maps
  Ref<Translation> title;
  Ref<Text> coins;
  Ref<Text> tickets;
  Ref<Object> tutorialBtn;      // opens the rules of the game
  Ref<Translation> startWords;  // the words on the start button

  std::vector<Ref<OnlineGameMode>> gameModes;

  void OpenCategory(const CategoryModel& category, int categoryIndex);
  void ShowCounters();
  // Opens the clans' map for the game of this season, and closes the others.
  void SwitchDuelsMode(MapType duelType);
  OnlineGameMode* FindCard(const std::string& mapId) const;

  void Awake() override;
  void Start() override { FollowList(); }
  void OnEnable() override { ShowPurse(); }
  static void Describe(Type& type);

 private:
  void ShowStart() override;
  // The map whose card is in the middle of the list, or null.
  const OnlineGameMode* PresentMap() const;
  // The game whose rules can be read. For wars of the clans, this is the game of the map in the middle.
  MapType Game() const;
  void MakeCards(MapType mapType);
  void ShowRules();
  // Covers the maps of the match server if it can't be reached.
  void CoverMatches();
  void ShowPurse();

  std::set<MapType> made_;
  Ref<Object> mapComingSoon_;  // the card after all others, which announces new maps
  MapType open_ = MapType::None;
  Words play_;  // the usual words on the start button; maps for talking have others
};

}  // namespace veloria
