#pragma once

#include <vector>

#include "games/maps/CategoryModel.h"
#include "games/maps/IntentGameInfo.h"
#include "games/maps/OfflineGameModeInfo.h"
#include "games/maps/OnlineGameModeInfo.h"
#include "services/settings/Challenge.h"

namespace veloria {

// The games and maps, as the server configures them. The game is shipped with maps of its own, so that it can be played
// before the first configuration has come.
class MapCatalogue {
 public:
  // The game maps on which the player plays offline.
  static inline std::vector<OfflineMapRecord> offlineGameModeInfo;
  // The kinds of games that can be played offline.
  static inline std::vector<CategoryModel> offlineCategories;

  // The game maps for online games, including those that can't be played now.
  static inline std::vector<OnlineMapRecord> onlineGameModeInfo;
  static inline std::vector<CategoryModel> onlineCategories;
  // Other applications that the online lobby advertises with tiles.
  static inline std::vector<IntentGameInfo> intentGameInfos;

  // Reads all games and maps from the configuration again. A mistake in an entry is logged, and at most this entry is
  // left out.
  static void Read();

  // Reads a configuration record that only says which games are open to the players and which are closed.
  static std::vector<CategoryModel> ReadSwitches(const Challenge& record);
  // Finds an online game map by its id, or by its Persian name, which invitations may contain. Gives null if there is
  // none that can be played.
  static OnlineMapRecord FindOnlineMap(std::string_view idOrName);
  // Finds the cheapest game map for this game that players of this level may enter without a membership, and that has a
  // seat for so many friends. Gives null if there is none.
  static OnlineMapRecord CheapestFor(MapType game, int level, int people);
  // Returns the name of a game map that players can enter from this level on, preferably an offline one; empty if the
  // level opens none.
  static Words OpensAt(int level);
  // The name by which invitations call the tables of this game map. For tables that players make themselves, it is the
  // name of the game, such as Hokm.
  static const Words& TableName(const OnlineGameModeInfo& map);

 private:
  static void ReadOnline(const std::vector<Challenge>& records);
  static void ReadMaps(const std::vector<Challenge>& records);
};

}  // namespace veloria
