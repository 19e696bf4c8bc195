#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "engine/draw/Picture.h"
#include "models/offline/ShopCaches.h"
#include "player/cosmetics/ShopInfo.h"
#include "services/packs/ShopItems.h"

namespace veloria {

using models::FreeShopPackageType;
using models::ShopItemType;

// A cosmetic item that the shop sells: an avatar, a card back, a deck of cards, or dice.
struct Cosmetic : CosmeticTerms {
  ShopItemType kind = ShopItemType::None;
  std::vector<Picture> sprites;  // the picture of the shop item; for a deck of cards, the pictures of several cards
  // How many adverts the player must watch to get this item while the shop has it in its special row of items for
  // adverts. At other times one advert is enough.
  int adCount = 0;
};

// One of the seven kinds of cosmetic items, such as avatars or dice, and how the shop treats it.
struct CosmeticKind {
  ShopItemType itemType;
  // Which playing cards items of this kind decorate, such as the deck of one game; missing for avatars and dice.
  std::optional<CardSet> cards;
  std::optional<FreeShopPackageType> freeType;
  // The name that the app configuration gives to the offer in which players get these items for watching adverts.
  const char* freeStep = "";
  int drawn = 4;  // how many items of this kind the shop shows each day
  // How the name begins under which the analytics service counts a purchase of such an item, for example "Avatar_". The
  // item's id follows.
  const char* sink;
  // The name under which challenges count purchases of such items; null if no challenge counts them.
  const char* deed = nullptr;
  // The ad network's name for the adverts that players watch to get items of this kind.
  const char* placement = "back_card";
  Words title;
  Words question;
  // Whether the shop asks "Do you want it?" as soon as the player taps an item of this kind, as it does for some decks
  // of cards.
  bool asksFirst = false;

  static const std::vector<CosmeticKind>& All();
  static const CosmeticKind& Of(ShopItemType itemType);

  // All items of this kind, whether the player owns them or not.
  std::vector<Cosmetic> Items() const;
  std::optional<Cosmetic> Find(int id) const;
  bool IsOwned(int id) const;
  // Gives the item to the player, who uses it from now on.
  void Grant(int id) const;
  // Makes the player use an item that they already own.
  void Select(int id) const;
};

}  // namespace veloria
