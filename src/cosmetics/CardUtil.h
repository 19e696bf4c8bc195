#pragma once

#include "cosmetics/ShopInfo.h"
#include "models/room/Types.h"
#include "services/packs/AssetBundlePack.h"

namespace veloria {

// Lookups among the cards that players wear. `HasThisCard` and `GetSelectedCard` give the catalogue's own entry, and
// `HasThisNewCard` that of a card which is owned but whose pictures aren't on this device; all give null when there is
// none. Pictures of unknown cards are the one for missing cards. `Init...` notes that the player owns an unknown card.

// By what a card of any kind is shown.
Picture CardPicture(CardSet set, int id);

class BackCardUtil {
 public:
  static CardInfo* HasThisCard(int id);
  static CardInfo* GetSelectedCard();
  static AssetBundlePack::BackCard* HasThisNewCard(int id);
  static Picture GetBackCardSpriteById(int id) { return CardPicture(CardSet::Back, id); }
  static void InitBackCard(int id, bool isBought);
};

// The faces of Hokm and its kin.
class FrontCardUtil {
 public:
  // If wanted, it minds that the table for three has a set of its own.
  static CardInfo* HasThisCard(int id, bool mindsTableOfThree);
  static CardInfo* GetSelectedCard();
  static AssetBundlePack::FrontCard* HasThisNewCard(int id);
  static Picture GetFrontCardSpriteById(int id) { return CardPicture(CardSet::Hokm, id); }
  static void InitFrontCard(int id, bool isBought);
};

// The faces of all games.
class UnoCardUtil {
 public:
  using MapType = models::MapType;
  // An empty entry for games without cards. Throws Error for anything that isn't a game of its own.
  static CardInfo* HasThisCard(MapType mapType, int id);
  struct NewCard {
    AssetBundlePack::UnoCard* uno = nullptr;
    AssetBundlePack::FrontCard* front = nullptr;
    explicit operator bool() const { return uno || front; }
  };
  static NewCard HasThisNewCard(MapType mapType, int id);
  static CardInfo* GetSelectedUnoCard();
  static CardInfo* GetSelectedFourStoneCard();
  static Picture GetUnoFrontCardSpriteById(int id) { return CardPicture(CardSet::Uno, id); }
  static Picture GetFourStoneFrontCardSpriteById(int id) { return CardPicture(CardSet::FourStones, id); }
  static Picture GetShelemFrontCardSpriteById(int id) { return CardPicture(CardSet::Shelem, id); }
  static void InitUnoFrontCard(int id, bool isBought);
  static void InitFourStoneFrontCard(int id, bool isBought);
  static void InitShelemFrontCard(int id, bool isBought);
};

class HonorCupUtil {
 public:
  // One without name and kind stands in for an unknown cup.
  static AssetBundlePack::Cup GetHonorCupById(int id);
  static Picture GetHonorCupSpriteById(int id) { return GetHonorCupById(id).sprite; }
};

}  // namespace veloria
