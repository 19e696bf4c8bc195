#pragma once

#include <vector>

#include "base/Words.h"
#include "engine/draw/Picture.h"

namespace veloria {

// A computer player for offline games, with a name and a picture. Saved games contain only the index of a computer
// player in the list `AiPlayers`.
struct AiPlayer {
  Words name;
  Picture avatar;
  int border = 0;  // the number of the ornamental frame around the computer player's profile picture
};

// All computer players of offline games, from assets/settings/AiPlayers.json.
const std::vector<AiPlayer>& AiPlayers();

}  // namespace veloria
