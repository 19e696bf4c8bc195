#pragma once

#include <string>
#include <vector>

#include "engine/draw/Picture.h"

namespace veloria {

// What each level of a player asks for and gives.
struct Experience {
  int index = 0;     // that of the next level
  int maxValue = 0;  // fills this level
  bool newBorder = false;
  bool lastLvl = false;
  Picture avatarBorder;
  int prestigePrice = 0;  // in coins; 0 where none is offered
  std::string giftCode;   // of a gift for whoever reaches it; mostly empty
};

// By level, from assets/levels.json; there is no level 0.
const std::vector<Experience>& Levels();
// The nearest one there is.
const Experience& LevelAt(int level);

// The border around the player's picture, as seats take it: the level for that of his level, -1 for the king's, and
// from -2 downwards the legendary ones.
int WornBorder();

}  // namespace veloria
