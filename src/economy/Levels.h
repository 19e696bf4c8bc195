#pragma once

#include <string>
#include <vector>

#include "engine/draw/Picture.h"

namespace veloria {

// What a player's level requires and brings.
struct Experience {
  int index = 0;     // the number of the next level
  int maxValue = 0;  // the experience that fills this level
  bool newBorder = false;
  bool lastLvl = false;
  Picture avatarBorder;
  int prestigePrice = 0;  // in coins; 0 if no prestige is offered
  std::string giftCode;   // the code of a gift for players who reach this level; usually empty
};

// All player levels, from assets/levels.json. They begin with level 1.
const std::vector<Experience>& Levels();
// The level with this number, or the nearest one that exists.
const Experience& LevelAt(int level);

// The border that the player wears, as seats need it: the level whose border it is, -1 for that of the king, and from
// -2 down a legendary one.
int WornBorder();

}  // namespace veloria
