#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Words.h"
#include "cosmetics/ShopInfo.h"
#include "engine/draw/Picture.h"
#include "models/offline/ShopCaches.h"
#include "services/packs/ShopItems.h"

namespace veloria {

using models::FreeShopPackageType;
using models::ShopItemType;

// A cosmetic item that the shop sells: an avatar, a card back, a deck of cards, or dice.
struct Cosmetic : CosmeticTerms {
  ShopItemType kind = ShopItemType::None;
  std::vector<Picture> sprites;  // the picture of the item; for a deck, the pictures of several cards
  // How many adverts the player must watch to get the item while it is one of the shop's free items; at other times one
  // is enough.
  int adCount = 0;
};

// One of the seven kinds of cosmetic items, such as avatars or dice, and how the shop treats it.
struct CosmeticKind {
  ShopItemType itemType;
  std::optional<CardSet> cards;  // the kind of cards; missing for avatars and dice
  std::optional<FreeShopPackageType> freeType;
  const char* freeStep = "";  // the configuration's name for the offer of these items for watching adverts
  int drawn = 4;              // how many items of this kind the shop shows each day
  // How the name begins under which the analytics service counts a purchase of such an item, for example "Avatar_". The
  // item's id follows.
  const char* sink;
  // The name under which challenges count purchases of such items; null if no challenge counts them.
  const char* deed = nullptr;
  const char* placement = "back_card";  // the name under which the ad network knows the adverts for these items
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
