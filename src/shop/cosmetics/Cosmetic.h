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

// Something to wear, as the shop shows and sells it, whatever its kind.
struct Cosmetic {
  ShopItemType kind = ShopItemType::None;
  int id = 0;
  ShopItemRarity type = ShopItemRarity::Normal;
  std::vector<Picture> sprites;  // one picture, or the faces of a deck
  int price = 0;
  bool bought = false;
  bool selected = false;
  bool vip = false;    // only for holders of VIP+
  bool video = false;  // paid by watching adverts; if it is for holders of VIP+, these pay its price
  bool newItem = false;
  bool ticketFee = false;
  bool unique = false;  // never sold
  int adCount = 0;      // how many adverts pay for the thing during a free offer; at other times one advert is enough
};

// The seven kinds of things to wear, and all in which they differ.
struct CosmeticKind {
  ShopItemType itemType;
  std::optional<CardSet> cards;  // the set of cards; none for avatars and dice
  std::optional<FreeShopPackageType> freeType;
  const char* freeStep = "";            // the name of the kind's free offer in the configuration
  int drawn = 4;                        // how many things of this kind the shop shows a day
  const char* sink;                     // such as "Avatar_", followed by the id: what the money was spent on
  const char* deed = nullptr;           // the name under which challenges count a purchase; null when they don't
  const char* placement = "back_card";  // the place of the adverts that unlock things of this kind
  Words title;
  Words question;
  // Whether the player is asked before anything else when they tap a thing of this kind, as for the decks of some
  // games.
  bool asksFirst = false;

  static const std::vector<CosmeticKind>& All();
  static const CosmeticKind& Of(ShopItemType itemType);

  // All things of this kind in the catalogue, in its order.
  std::vector<Cosmetic> Items() const;
  std::optional<Cosmetic> Find(int id) const;
  bool IsOwned(int id) const;
  // Gives a thing to the player, who wears it from now on.
  void Grant(int id) const;
  // Lets the player wear a thing that they own.
  void Select(int id) const;
};

}  // namespace veloria
