#pragma once

#include <vector>

#include "base/Words.h"
#include "engine/draw/Picture.h"

namespace veloria {

// A computer player of offline games. Saved games refer to computer players by their index in the catalogue.
struct AiPlayer {
  Words name;
  Picture avatar;
  int border = 0;  // the number of the border around the player's picture
};

// All computer players of offline games, from assets/settings/AiPlayers.json.
const std::vector<AiPlayer>& AiPlayers();

}  // namespace veloria
