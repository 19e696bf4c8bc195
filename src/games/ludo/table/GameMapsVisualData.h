#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Picture.h"
#include "models/room/Types.h"

namespace veloria {

// The pictures and colours of the Ludo board on one game map.
struct VisualData {
  std::string mapId;
  // The picture of the board's surface. A second and a third picture may say where the surface is bumpy and where it
  // shines.
  std::vector<Picture> textures;
  std::vector<Color> colors;  // the board's colours; the first one is that of the ground below the die
};

// The looks that the Ludo board has on the different game maps, read from assets/ludo/maps.json.
struct GameMapsVisualData {
  std::vector<VisualData> mapsVisualData;

  // Finds the look of the Ludo board for a game map. Maps without a look of their own use a common one such as
  // "Mench4", which is named after the kind of game and the number of players. Throws Error if there is neither.
  const VisualData& GetMapData(std::string_view mapId, int playerCount, models::MapType mapType) const;

  static const GameMapsVisualData& Get();
};

}  // namespace veloria
