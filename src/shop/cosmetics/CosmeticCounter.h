#pragma once

#include "shop/cosmetics/CosmeticShelves.h"

namespace veloria {

// Handles a tap on an avatar, a card design or dice in the shop: the player uses it if they own it; otherwise they buy
// it or watch an advert for it.
class CosmeticCounter {
 public:
  explicit CosmeticCounter(CosmeticShelves& shelves) : shelves_(shelves) {}

  void Choose(ShopItemType kind, int id);
  // The ids of the avatars and card backs that a surprise box can contain: those that the player doesn't own yet.
  static std::vector<int> AvatarsLeft(const std::string& avatarRange);
  static std::vector<int> BacksLeft(const std::string& type);
  // These functions choose an avatar or a card back at random for a surprise box. They return false if the player
  // already owns all that the box can contain.
  static bool RandomAvatar(const std::string& avatarRange);
  static bool RandomCard(const std::string& type);

 private:
  void Buy(const CosmeticKind& kind, const Cosmetic& item);
  void WatchFilm(const CosmeticKind& kind, int id);

  CosmeticShelves& shelves_;
};

}  // namespace veloria
