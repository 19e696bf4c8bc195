#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "models/room/Types.h"

namespace veloria {

class Text;
class Translation;

// How many games a player has played, won and lost on one map, for a chart.
struct MatchRecord {
  Words name;
  int games = 0;
  int wins = 0;
  int loses = 0;
};

// Three bars in the chart of a player's games: how many they have played, won and lost on one map.
class GraphEntry : public Component {
 public:
  std::vector<Ref<Object>> bars;  // the bars for games, wins and losses; a tap on one shows its number
  Ref<Translation> mapName;

  void InitEntry(const MatchRecord& record, int top);
  void Tell(int bar);
  static void Describe(Type& type);

 private:
  float fullHeight_ = 0;
  MatchRecord record_;
};

// A chart of games by map, with the most played map first.
class GraphHelper : public Component {
 public:
  // The numbers beside the chart's vertical axis: at the bottom, in the middle and at the top.
  std::vector<Ref<Text>> countIndications;
  Ref<Object> graphParent;
  Ref<Object> hoverPanel;
  Ref<Translation> hoverText;
  int maxHoverDuration = 10;  // for how many seconds a number is shown after a tap on a bar of the chart

  // Collects what the chart shows about one map: its name, and how many games the player has won and lost there. A map
  // on which players make their own tables is shown with the name of its game.
  static MatchRecord AddMatchData(const Words& mapName, int wins, int loses, bool isCustom, models::MapType mapType);
  void GenerateGraph(std::vector<MatchRecord> games);
  // Shows a text beside this bar for some seconds, in the colour of the bar.
  void ShowHover(Object& bar, const Words& words);
  void DisableHover();

  void Update() override;
  static void Describe(Type& type);

 private:
  RoutineHandle hover_;
};

}  // namespace veloria
