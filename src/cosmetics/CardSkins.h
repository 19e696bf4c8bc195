#pragma once

#include "engine/draw/Picture.h"

namespace veloria {

// The card skin that is used at tables for three players.
inline constexpr int skinOfThree = 14;

// The picture of a card such as "colours/red-07" in one of the skins of its set: "faces", the 52 cards; "colours",
// those of Uno; or "stones". An unknown skin gives the first one.
Picture CardInSkin(const std::string& name, int skin);

// The picture of one of the 52 cards, by its place in the deck.
Picture CardFace(int index, int skin);

}  // namespace veloria
