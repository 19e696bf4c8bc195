#pragma once

#include "engine/draw/Picture.h"

namespace veloria {

// The table for three has a skin of its own.
inline constexpr int skinOfThree = 14;

// The face of a card of the 52, by its place in the deck, in one of the skins of assets/pictures/cards/skins.json. An
// unknown skin gives the first one.
Picture CardFace(int index, int skin);

// A card of Uno or Four Stones, such as "colours/red-07", on one of the papers of assets/pictures/cards/papers.json. An
// unknown paper gives the first one.
Picture CardOnPaper(const std::string& name, int paper);

}  // namespace veloria
