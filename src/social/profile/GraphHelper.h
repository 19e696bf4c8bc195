#pragma once

#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "models/room/Types.h"

namespace veloria {

class Text;
class Translation;

// How many games were played on one map, for a chart.
struct MatchRecord {
  Words name;
  int games = 0;
  int wins = 0;
  int loses = 0;
};

// The three bars of one map in the chart: games, wins and losses.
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
  std::vector<Ref<Text>> countIndications;  // the numbers at the bottom, the middle and the top of the axis
  Ref<Object> graphParent;
  Ref<Object> hoverPanel;
  Ref<Translation> hoverText;
  int maxHoverDuration = 10;  // seconds for which a bar's number is shown after a tap

  // Creates the chart's data for a map, with the name that is shown for it. A map for tables that players create
  // themselves has the name of its game.
  static MatchRecord AddMatchData(const Words& mapName, int wins, int loses, bool isCustom, models::MapType mapType);
  void GenerateGraph(std::vector<MatchRecord> games);
  // Shows this text near a bar for a while, in the bar's colour.
  void ShowHover(Object& bar, const Words& words);
  void DisableHover();

  void Update() override;
  static void Describe(Type& type);

 private:
  RoutineHandle hover_;
};

}  // namespace veloria
