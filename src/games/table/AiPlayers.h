#pragma once

#include <string>
#include <vector>

#include "engine/draw/Picture.h"

namespace veloria {

// One of the people whom the computer plays. Saved games name them by their place in the catalogue.
struct AiPlayer {
  std::string en;
  std::string fa;
  Picture avatar;
};

// The catalogue, from assets/settings/AiPlayers.json.
const std::vector<AiPlayer>& AiPlayers();

}  // namespace veloria
