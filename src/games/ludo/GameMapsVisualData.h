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
  // The picture of the board's surface, then those for its bumps and its shine, if there are any.
  std::vector<Picture> textures;
  std::vector<Color> colors;  // the board's colours; the first one is that of the ground below the die
};

// The looks of all maps, read from assets/ludo/maps.json.
struct GameMapsVisualData {
  std::vector<VisualData> mapsVisualData;

  // The look of a map. If the map has none of its own, the look for its kind and size is used: "Mench4", "Mench6".
  // Throws Error if there is neither.
  const VisualData& GetMapData(std::string_view mapId, int playerCount, models::MapType mapType) const;

  static const GameMapsVisualData& Get();
};

}  // namespace veloria
