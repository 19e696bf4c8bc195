#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Picture.h"
#include "models/room/Types.h"

namespace veloria {

// How the Ludo board of one map looks.
struct VisualData {
  std::string mapId;
  std::vector<Picture> textures;  // the board's face; then its bumps and where it shines, if there are any
  std::vector<Color> colors;      // the first one is that of the ground below the die
};

// The looks of all maps, read from assets/ludo/maps.json.
struct GameMapsVisualData {
  std::vector<VisualData> mapsVisualData;

  // The look of a map, or else the look for its kind and size: "Mench4", "Mench6". Throws Error if there is neither.
  const VisualData& GetMapData(std::string_view mapId, int playerCount, models::MapType mapType) const;

  static const GameMapsVisualData& Get();
};

}  // namespace veloria
