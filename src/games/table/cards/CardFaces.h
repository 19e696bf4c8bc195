#pragma once

#include <functional>
#include <vector>

#include "games/rules/Card.h"
#include "player/cosmetics/CardSkins.h"
#include "services/packs/ShopItems.h"

namespace veloria {

// A card deck as it is shown on a table. It has a picture for each card, and says how cards are sorted in a hand: those
// with higher numbers come first.
struct CardDeck {
  Picture (*face)(int index, int skin);
  std::function<int(int index)> place = [](int index) { return index; };
  int skin = 0;
  CardSet set = CardSet::Hokm;         // the game to which this card deck belongs in the shop
  std::vector<Picture> pictures = {};  // the card faces of a deck that was downloaded, by card index

  // Changes the look of the cards to that of another card deck, which has this id in the shop.
  void Wear(int id);
  // The picture of a card; none for one that the player may not see.
  Picture Face(int index) const {
    if (index >= rules::deckSize) return {};
    const auto number = static_cast<std::size_t>(index);
    return number < pictures.size() ? pictures[number] : face(index, skin);
  }
  // The picture of a suit or colour in the style of the chosen card deck, or the standard picture if the deck has none.
  // For Shelem, a deck without pictures uses those of Hokm.
  Picture Khal(models::KhalType khal) const;
  // The picture of one of the four suits. `suit` is the number that the suit has in the rules of the card games.
  Picture SuitMark(int suit) const;
  // Shows the pictures of the suits on the buttons for choosing a suit, which are named after the suits.
  void MarkSuits(const Object& picker) const;
  // The picture of a colour in Uno. The buttons for choosing a colour have other pictures.
  Picture UnoColor(models::UnoColorType color, bool isForChooser) const;
};

// The card deck that the player has chosen for a game or a group of games. If the pictures of that deck aren't on this
// device, the standard deck is used.
CardDeck WornDeck(CardSet set, Picture (*face)(int index, int skin));
// The card deck that the player has chosen for games with 52 ordinary cards. For Shelem, players choose a separate
// deck.
inline CardDeck StandardDeck(CardSet set = CardSet::Hokm) { return WornDeck(set, &CardFace); }

}  // namespace veloria
