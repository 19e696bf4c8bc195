#pragma once

#include "base/Words.h"

namespace veloria {

// Each level may bring a gift, open a map, or begin something such as the daily wheel. These functions name all of it
// to players who haven't reached the level yet. The texts are empty if the level brings nothing, or doesn't exist.

// The names alone: "Bangkok, daily wheel".
Words PrizesOf(int level);
// A sentence: "Level 3 opens Bangkok and the daily wheel".
Words PromiseOf(int level);

}  // namespace veloria
