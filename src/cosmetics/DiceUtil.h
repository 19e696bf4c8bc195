#pragma once

#include "services/packs/ShopItems.h"

namespace veloria {

// Lookups among the dice that players throw.
class CosmeticsUtil {
 public:
  // Null when there is none. If wanted, the first one stands in for one that is missing, or whose looks aren't here.
  static const Object3dProductData* GetDiceWithId(int id, bool defaultDiceIfMissing);
  static bool HasThisDice(int diceId) { return GetDiceWithId(diceId, false) != nullptr; }
  // For one that the player owns, but whose looks aren't on this device. He throws it from now on.
  static Object3dProductData CreateNewMissingDice(int diceId);
  static Picture GetDiceSpriteById(int diceId);
};

}  // namespace veloria
