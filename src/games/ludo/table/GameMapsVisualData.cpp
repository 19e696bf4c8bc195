#include "games/ludo/table/GameMapsVisualData.h"

#include <algorithm>

#include "base/Error.h"
#include "engine/platform/Assets.h"

namespace veloria {

const VisualData& GameMapsVisualData::GetMapData(std::string_view mapId, int playerCount,
                                                 models::MapType mapType) const {
  const std::string size = std::to_string(playerCount);
  // The game map "FreeClassicLudo" is for four or for six players. The number of players is added to its name, so that
  // the board can have a different look for each number.
  std::string wanted(mapId);
  if (wanted == "FreeClassicLudo") wanted += size;
  for (const std::string& key : {wanted, NameOf(mapType) + size}) {
    const auto found = std::ranges::find(mapsVisualData, key, &VisualData::mapId);
    if (found != mapsVisualData.end()) return *found;
  }
  throw Error("no board is known for the map " + wanted);
}

const GameMapsVisualData& GameMapsVisualData::Get() {
  static const GameMapsVisualData known = [] {
    GameMapsVisualData read;
    const Json maps = ReadAsset("ludo/maps.json");
    for (const Json& map : maps.Entries()) {
      VisualData& data = read.mapsVisualData.emplace_back();
      data.mapId = map["mapId"].As<std::string>();
      for (const Json& texture : map["textures"].Entries()) {
        data.textures.push_back(Picture::Named(texture.As<std::string>()));
      }
      for (const Json& color : map["colors"].Entries()) {
        const std::string text = color.As<std::string>();
        ReadField({.fieldName = "colors", .place = "ludo/maps.json"}, &text, data.colors.emplace_back());
      }
    }
    return read;
  }();
  return known;
}

}  // namespace veloria
