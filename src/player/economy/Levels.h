#pragma once

#include <string>
#include <vector>

#include "engine/draw/Picture.h"

namespace veloria {

// What a player's level requires and brings.
struct Experience {
  int index = 0;     // the number of the player level that follows this one
  int maxValue = 0;  // how many experience points a player needs to finish this level
  bool newBorder = false;
  bool lastLvl = false;
  Picture avatarBorder;
  int prestigePrice = 0;  // the price in coins of a prestige, an honour that this level sells once; 0 if it sells none
  std::string giftCode;   // the code of a gift for players who reach this level; empty when there is none
  bool bringsSouvenir = false;  // whether that gift contains a souvenir
};

// All player levels, from assets/levels.json. They begin with level 1.
const std::vector<Experience>& Levels();
// The level with this number, or the nearest one that exists.
const Experience& LevelAt(int level);

// The border around the player's picture, as a number for their seat at a table: a level for the border of that level,
// -1 for the border of the "king", who has won the season, and -2 or less for a special border from the shop.
int WornBorder();

}  // namespace veloria
