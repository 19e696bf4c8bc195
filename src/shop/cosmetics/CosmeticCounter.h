#pragma once

#include "shop/cosmetics/CosmeticShelves.h"

namespace veloria {

// What happens when the player taps something to wear: he puts it on, buys it, or watches films for it.
class CosmeticCounter {
 public:
  explicit CosmeticCounter(CosmeticShelves& shelves) : shelves_(shelves) {}

  void Choose(ShopItemType kind, int id);
  // What boxes can bring: the avatars and backs that the player doesn't have.
  static std::vector<int> AvatarsLeft(const std::string& avatarRange);
  static std::vector<int> BacksLeft(const std::string& type);
  // Choose one of them; false when none is left.
  static bool RandomAvatar(const std::string& avatarRange);
  static bool RandomCard(const std::string& type);

 private:
  void Buy(const CosmeticKind& kind, const Cosmetic& item);
  void WatchFilm(const CosmeticKind& kind, int id);

  CosmeticShelves& shelves_;
};

}  // namespace veloria
