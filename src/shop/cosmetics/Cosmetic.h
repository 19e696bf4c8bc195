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
  std::vector<Picture> sprites;  // one, or the faces of a deck
  int price = 0;
  bool bought = false;
  bool selected = false;
  bool vip = false;    // only for holders of VIP+
  bool video = false;  // costs watched films, unless it is for holders of VIP+: they pay its price
  bool newItem = false;
  bool ticketFee = false;
  bool unique = false;  // never sold
  int adCount = 0;      // how many films, while it is on offer for them; else one
};

// The seven kinds, and all in which they differ.
struct CosmeticKind {
  ShopItemType itemType;
  std::optional<CardSet> cards;  // else avatars or dice
  std::optional<FreeShopPackageType> freeType;
  const char* freeStep = "";            // the name of its free offer in the configuration
  int drawn = 4;                        // how many the shop shows a day
  const char* sink;                     // "Avatar_" and the id: what the money went for
  const char* deed = nullptr;           // what challenges count; null: nothing
  const char* placement = "back_card";  // of the films that unlock it
  Words title;
  Words question;
  // Decks of some games are first asked about; only then membership and films come in.
  bool asksFirst = false;

  static const std::vector<CosmeticKind>& All();
  static const CosmeticKind& Of(ShopItemType itemType);

  // All of this kind that the game knows, in the order of the catalogue.
  std::vector<Cosmetic> Items() const;
  std::optional<Cosmetic> Find(int id) const;
  bool IsOwned(int id) const;
  // Gives it to the player, who wears it from now on.
  void Grant(int id) const;
  // He wears what he owns.
  void Select(int id) const;
};

}  // namespace veloria
