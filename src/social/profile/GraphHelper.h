#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "models/room/Types.h"

namespace veloria {

class Text;
class Translation;

// How many games a player has played, won and lost on one game map, for a chart.
struct MatchRecord {
  Words name;
  int games = 0;
  int wins = 0;
  int loses = 0;
};

// Three bars in the chart of a player's games. They show how many games the player has played, won and lost on one game
// map.
class GraphEntry : public Component {
 public:
  // Three bars for the games that the player has played, won and lost on one game map; a tap on one shows its number.
  std::vector<Ref<Object>> bars;
  Ref<Translation> mapName;

  void InitEntry(const MatchRecord& record, int top);
  void Tell(int bar);
  static void Describe(Type& type);

 private:
  float fullHeight_ = 0;
  MatchRecord record_;
};

// The chart of a player's games, with three bars for each game map. The map with the most games comes first.
class GraphHelper : public Component {
 public:
  // The numbers beside the chart's vertical axis: at the bottom, in the middle and at the top.
  std::vector<Ref<Text>> countIndications;
  Ref<Object> graphParent;
  Ref<Object> hoverPanel;
  Ref<Translation> hoverText;
  int maxHoverDuration = 10;  // for how many seconds a tap on a bar of the chart shows the bar's number

  // Collects what the chart shows about one game map: its name, and how many games the player has won and lost there.
  // If players make their own tables there, the name of the game is added.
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
