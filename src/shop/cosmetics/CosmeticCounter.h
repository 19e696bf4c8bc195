#pragma once

#include "shop/cosmetics/CosmeticShelves.h"

namespace veloria {

// Handles a tap on something to wear: the player puts it on, buys it, or watches adverts for it.
class CosmeticCounter {
 public:
  explicit CosmeticCounter(CosmeticShelves& shelves) : shelves_(shelves) {}

  void Choose(ShopItemType kind, int id);
  // The avatars and the card backs that boxes can bring: those that the player doesn't have.
  static std::vector<int> AvatarsLeft(const std::string& avatarRange);
  static std::vector<int> BacksLeft(const std::string& type);
  // These functions draw an avatar or a card back for a box. They return false when the player already has all of them.
  static bool RandomAvatar(const std::string& avatarRange);
  static bool RandomCard(const std::string& type);

 private:
  void Buy(const CosmeticKind& kind, const Cosmetic& item);
  void WatchFilm(const CosmeticKind& kind, int id);

  CosmeticShelves& shelves_;
};

}  // namespace veloria
