#pragma once

namespace veloria {

// The kinds of cards that a player can choose.
enum class CardSet { Back, Hokm, Uno, FourStones, Shelem };

}  // namespace veloria
