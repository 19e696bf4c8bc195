#pragma once

#include "lobby/MapList.h"

namespace veloria {

class OnlineGameMode;
class Text;
struct CategoryModel;

// The online maps of one kind of game. Their cards are made when it is first opened.
class OnlineMaps : public MapList {
 public:
  Ref<Object> gameModeParent;  // holds the cards
  Ref<Translation> title;
  Ref<Text> coins;
  Ref<Text> tickets;
  Ref<Object> tutorialBtn;      // tells the rules
  Ref<Translation> startWords;  // on the start key

  std::vector<Ref<OnlineGameMode>> gameModes;

  void OpenCategory(const CategoryModel& category, int categoryIndex);
  void ShowCounters();
  // Of the clans' maps only that of the season's game is open.
  void SwitchDuelsMode(MapType duelType);
  OnlineGameMode* FindCard(const std::string& mapId) const;

  void Awake() override;
  void Start() override { FollowList(); }
  void OnEnable() override { ShowPurse(); }
  static void Describe(Type& type);

 private:
  void ShowStart() override;
  // In the middle, if any.
  const OnlineGameMode* PresentMap() const;
  // Whose rules can be read: in the wars of the clans those of the map in the middle.
  MapType Game() const;
  void MakeCards(MapType mapType);
  void ShowRules();
  // Covers the maps of a server that isn't there.
  void CoverMatches();
  void ShowPurse();

  std::set<MapType> made_;
  Ref<Object> mapComingSoon_;  // the last card
  MapType open_ = MapType::None;
  Words play_;  // what the start key says in its template, of games
};

}  // namespace veloria
