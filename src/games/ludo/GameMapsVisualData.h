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
  std::vector<Picture> textures;  // the board's face; its bumps and where it shines, if there are any
  std::vector<Color> colors;      // the first one: what the die stands on
};

// The looks of all maps, read from assets/ludo/maps.json.
struct GameMapsVisualData {
  std::vector<VisualData> mapsVisualData;

  // The look of a map, or the one that stands for its kind and size: "Mench4", "Mench6". Throws Error without either.
  const VisualData& GetMapData(std::string_view mapId, int playerCount, models::MapType mapType) const;

  static const GameMapsVisualData& Get();
};

}  // namespace veloria
