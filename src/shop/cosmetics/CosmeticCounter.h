#pragma once

#include "shop/cosmetics/CosmeticShelves.h"

namespace veloria {

// What happens when the player taps something to wear: he puts it on, buys it, or watches films for it.
class CosmeticCounter {
 public:
  explicit CosmeticCounter(CosmeticShelves& shelves) : shelves_(shelves) {}

  void Choose(ShopItemType kind, int id);
  // The avatar and the back that a box brings, among those that the player doesn't have.
  static void RandomAvatar(const std::string& avatarRange);
  static void RandomCard(const std::string& type);
  static int FirstOf(const std::string& avatarRange);  // its lowest avatar

 private:
  void Buy(const CosmeticKind& kind, const Cosmetic& item);
  void WatchFilm(const CosmeticKind& kind, int id);

  CosmeticShelves& shelves_;
};

}  // namespace veloria
