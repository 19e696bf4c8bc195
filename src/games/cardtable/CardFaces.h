#pragma once

#include <functional>

#include "cosmetics/CardSkins.h"

namespace veloria {

// The cards of a game as a table shows them: what each index looks like, and where it lies in a sorted hand. Higher
// places lie first. Games with cards of their own bring their own deck.
struct CardDeck {
  Picture (*face)(int index, int skin);
  std::function<int(int index)> place = [](int index) { return index; };
  int skin = 0;

  Picture Face(int index) const { return face(index, skin); }
};

// The 52 in the skin that the player has chosen, by the preference that keeps it; Shelem has one of its own.
CardDeck StandardDeck(const char* chosenSkin = "CardIndex");

}  // namespace veloria
