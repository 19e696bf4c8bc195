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

// A cosmetic as the shop shows and sells it: an avatar, a card back, a deck or dice.
struct Cosmetic {
  ShopItemType kind = ShopItemType::None;
  int id = 0;
  ShopItemRarity type = ShopItemRarity::Normal;
  std::vector<Picture> sprites;  // the picture of the cosmetic; for a deck of cards, several of its faces
  int price = 0;
  bool bought = false;
  bool selected = false;
  bool vip = false;  // whether only players with the VIP+ membership can have it
  // Whether it is paid by watching adverts; if it is also reserved for VIP+ members, they pay its price instead.
  bool video = false;
  bool newItem = false;
  bool ticketFee = false;
  bool unique = false;  // whether it is unique, and so never sold in the shop
  int adCount = 0;      // how many adverts pay for the cosmetic during a free offer; at other times one is enough
};

// The seven kinds of cosmetics, with everything in which they differ.
struct CosmeticKind {
  ShopItemType itemType;
  std::optional<CardSet> cards;  // the set of cards to which this kind belongs; missing for avatars and dice
  std::optional<FreeShopPackageType> freeType;
  const char* freeStep = "";  // the name that the configuration uses for this kind's free offer
  int drawn = 4;              // how many cosmetics of this kind the shop shows each day
  // The name under which analytics count a purchase, such as "Avatar_" followed by the id.
  const char* sink;
  const char* deed = nullptr;           // the name under which challenges count a purchase; null if they don't count it
  const char* placement = "back_card";  // the name of the place for the adverts that unlock cosmetics of this kind
  Words title;
  Words question;
  // Whether the player is asked for confirmation as soon as they tap a cosmetic of this kind, as for the decks of some
  // games.
  bool asksFirst = false;

  static const std::vector<CosmeticKind>& All();
  static const CosmeticKind& Of(ShopItemType itemType);

  // All cosmetics of this kind, in the order of the catalogue.
  std::vector<Cosmetic> Items() const;
  std::optional<Cosmetic> Find(int id) const;
  bool IsOwned(int id) const;
  // Gives a cosmetic to the player, who uses it from now on.
  void Grant(int id) const;
  // Lets the player use a cosmetic that they own.
  void Select(int id) const;
};

}  // namespace veloria
