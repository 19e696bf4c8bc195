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

  // Shows these cards with the faces of another deck of the same kind, by the deck's id.
  void Wear(int id);
  Picture Face(int index) const {
    const auto number = static_cast<std::size_t>(index);
    return number < pictures.size() ? pictures[number] : face(index, skin);
  }
  // The picture of a suit or colour in the deck's style, or else the usual one. For Shelem a deck without pictures
  // takes those of Hokm.
  Picture Khal(models::KhalType khal) const;
  // The picture of one of the four suits, by the number that it has in the rules.
  Picture SuitMark(int suit) const;
  // Puts the pictures of the suits on the buttons of a picker, which are named after the suits.
  void MarkSuits(const Object& picker) const;
  // The picture of a colour in Uno; the picker of colours has pictures of its own.
  Picture UnoColor(models::UnoColorType color, bool isForChooser) const;
};

// The deck that the player has chosen for these games. A deck that isn't on this device is shown as the usual one.
CardDeck WornDeck(CardSet set, Picture (*face)(int index, int skin));
// The deck of 52 cards that the player has chosen; for Shelem they choose another one than for the other games.
inline CardDeck StandardDeck(CardSet set = CardSet::Hokm) { return WornDeck(set, &CardFace); }

}  // namespace veloria
