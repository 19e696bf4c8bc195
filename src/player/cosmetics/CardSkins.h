#pragma once

#include "engine/draw/Picture.h"

namespace veloria {

// The number of the card design that is used when three players play Hokm.
inline constexpr int skinOfThree = 14;

// The picture of a card in the design with the number `skin`; an unknown number gives the first design. The card's
// name, such as "colours/red-07", begins with its kind: "faces" for the 52 playing cards, "colours" for Uno, or
// "stones" for Four Stones.
Picture CardInSkin(const std::string& name, int skin);

// The picture of one of the 52 playing cards, by its place in the deck, in the design with the number `skin`.
Picture CardFace(int index, int skin);

}  // namespace veloria
