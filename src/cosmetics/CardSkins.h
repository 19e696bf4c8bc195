#pragma once

#include "engine/draw/Picture.h"

namespace veloria {

// The table for three has a skin of its own.
inline constexpr int skinOfThree = 14;

// The face of a card of the 52, by its place in the deck, in one of the skins of assets/pictures/cards/skins.json. An
// unknown skin gives the first one.
Picture CardFace(int index, int skin);

}  // namespace veloria
