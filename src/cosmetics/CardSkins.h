#pragma once

#include "engine/draw/Picture.h"

namespace veloria {

// The table for three has a skin of its own.
inline constexpr int skinOfThree = 14;

// A card such as "colours/red-07", in one of the skins of its set: of "faces", the 52, "colours", those of Uno, or
// "stones". An unknown skin gives the first one.
Picture CardInSkin(const std::string& name, int skin);

// The same for a card of the 52, by its place in the deck.
Picture CardFace(int index, int skin);

}  // namespace veloria
