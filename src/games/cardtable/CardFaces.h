#pragma once

#include <functional>
#include <vector>

#include "cosmetics/CardSkins.h"
#include "services/packs/ShopItems.h"

namespace veloria {

// The cards of a game as a table shows them: what each index looks like, and where it lies in a sorted hand. Higher
// places lie first. Games with cards of their own bring their own deck.
struct CardDeck {
  Picture (*face)(int index, int skin);
  std::function<int(int index)> place = [](int index) { return index; };
  int skin = 0;
  CardSet set = CardSet::Hokm;         // whose marks go with it
  std::vector<Picture> pictures = {};  // of a deck that came in a pack, by index

  // Takes the look of another deck of its kind.
  void Wear(int id);
  Picture Face(int index) const {
    const auto number = static_cast<std::size_t>(index);
    return number < pictures.size() ? pictures[number] : face(index, skin);
  }
  // The marks of suits and colours in its look, or else the usual ones. For Shelem a deck without marks takes those of
  // Hokm.
  Picture Khal(models::KhalType khal) const;
  // Of the 52, by the rules' number.
  Picture SuitMark(int suit) const;
  // Puts them on the keys of a picker, which are named after the suits.
  void MarkSuits(const Object& picker) const;
  // Uno's chooser has pictures of its own.
  Picture UnoColor(models::UnoColorType color, bool isForChooser) const;
};

// The deck that the player wears in these games. One that isn't on this device is shown as the usual one.
CardDeck WornDeck(CardSet set, Picture (*face)(int index, int skin));
// The 52; Shelem has a choice of its own.
inline CardDeck StandardDeck(CardSet set = CardSet::Hokm) { return WornDeck(set, &CardFace); }

}  // namespace veloria
