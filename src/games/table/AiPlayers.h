#pragma once

#include <vector>

#include "base/Words.h"
#include "engine/draw/Picture.h"

namespace veloria {

// One of the people whom the computer plays. Saved games name them by their place in the catalogue.
struct AiPlayer {
  Words name;
  Picture avatar;
  int border = 0;  // the border for this level
};

// All computer players of offline games, from assets/settings/AiPlayers.json.
const std::vector<AiPlayer>& AiPlayers();

}  // namespace veloria
