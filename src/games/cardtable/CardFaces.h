#pragma once

#include <functional>
#include <vector>

#include "cosmetics/CardSkins.h"
#include "services/packs/ShopItems.h"

namespace veloria {

// The cards of a game as a table shows them: what each index looks like, and where it lies in a sorted hand (higher
// places lie first). Games with cards of their own bring their own deck.
struct CardDeck {
  Picture (*face)(int index, int skin);
  std::function<int(int index)> place = [](int index) { return index; };
  int skin = 0;
  CardSet set = CardSet::Hokm;         // the game whose marks go with the deck
  std::vector<Picture> pictures = {};  // the faces of a deck that came in a pack, by index

  // Gives these cards the look of another deck of their kind.
  void Wear(int id);
  Picture Face(int index) const {
    const auto number = static_cast<std::size_t>(index);
    return number < pictures.size() ? pictures[number] : face(index, skin);
  }
  // The marks of suits and colours in the deck's look, or else the usual ones. For Shelem a deck without marks takes
  // those of Hokm.
  Picture Khal(models::KhalType khal) const;
  // The mark of a suit of the 52 cards, by the rules' number.
  Picture SuitMark(int suit) const;
  // Puts the marks on the keys of a picker; the keys are named after the suits.
  void MarkSuits(const Object& picker) const;
  // The mark of a colour in Uno, whose picker has pictures of its own.
  Picture UnoColor(models::UnoColorType color, bool isForChooser) const;
};

// The deck that the player wears in these games. A deck that isn't on this device is shown as the usual one.
CardDeck WornDeck(CardSet set, Picture (*face)(int index, int skin));
// The deck of the 52 cards that the player wears; for Shelem they choose one of its own.
inline CardDeck StandardDeck(CardSet set = CardSet::Hokm) { return WornDeck(set, &CardFace); }

}  // namespace veloria
