#pragma once

#include "engine/Math.h"
#include "engine/draw/Picture.h"

namespace veloria {

// The way between the menus and the tables, as part of GameManager.
class GameFlow {
 public:
  // What lies below the table: the pattern of its map, in the light of the map's colour. Without a pattern it is the
  // ground of the menus, which comes back with the main menu by itself.
  void SetMapBackground(Picture mapSprite = {}, Color mapColor = {});
};

}  // namespace veloria
