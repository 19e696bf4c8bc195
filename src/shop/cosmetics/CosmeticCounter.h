#pragma once

#include "shop/cosmetics/CosmeticShelves.h"

namespace veloria {

// Handles a tap on a cosmetic in the shop: the player puts it on, buys it, or watches adverts for it.
class CosmeticCounter {
 public:
  explicit CosmeticCounter(CosmeticShelves& shelves) : shelves_(shelves) {}

  void Choose(ShopItemType kind, int id);
  // The avatars and card backs that boxes can contain: those that the player doesn't own.
  static std::vector<int> AvatarsLeft(const std::string& avatarRange);
  static std::vector<int> BacksLeft(const std::string& type);
  // These functions choose an avatar or a card back for a box at random. They return false if the player already owns
  // all of them.
  static bool RandomAvatar(const std::string& avatarRange);
  static bool RandomCard(const std::string& type);

 private:
  void Buy(const CosmeticKind& kind, const Cosmetic& item);
  void WatchFilm(const CosmeticKind& kind, int id);

  CosmeticShelves& shelves_;
};

}  // namespace veloria
