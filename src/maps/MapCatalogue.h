#pragma once

#include <vector>

#include "maps/CategoryModel.h"
#include "maps/IntentGameInfo.h"
#include "maps/OfflineGameModeInfo.h"
#include "maps/OnlineGameModeInfo.h"
#include "settings/Challenge.h"

namespace veloria {

// The games and maps as the server tunes them. The game ships maps of its own, so that there is something to play
// before the first configuration has come.
class MapCatalogue {
 public:
  // Every offline map, by its index.
  static inline std::vector<OfflineMapRecord> offlineGameModeInfo;
  // The kinds of games that are played offline.
  static inline std::vector<CategoryModel> offlineCategories;

  // Every online map, by its index; those that aren't enabled too.
  static inline std::vector<OnlineMapRecord> onlineGameModeInfo;
  static inline std::vector<CategoryModel> onlineCategories;
  // Games outside of this one that its lobby tells of.
  static inline std::vector<IntentGameInfo> intentGameInfos;

  // Reads all of it anew. What is wrong is logged and costs that entry at most.
  static void Read();

  // What a record opens and closes; its categories may have nothing else.
  static std::vector<CategoryModel> ReadSwitches(const Challenge& record);
  // An online map that can be played, or null. Invitations may call it by its Persian name.
  static OnlineMapRecord FindOnlineMap(std::string_view idOrName);
  // What a level opens first, at home if there is anything; empty when it opens nothing.
  static Words OpensAt(int level);
  // What its tables are called where people are asked to them: those of somebody's own after their game.
  static const Words& TableName(const OnlineGameModeInfo& map);

 private:
  static void ReadOnline(const std::vector<Challenge>& records);
  static void ReadMaps(const std::vector<Challenge>& records);
};

}  // namespace veloria
