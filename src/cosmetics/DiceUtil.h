#pragma once

#include "services/packs/ShopItems.h"

namespace veloria {

// Lookups among the dice that players throw.
class CosmeticsUtil {
 public:
  // The dice with this id; null when there is none. With `defaultDiceIfMissing`, the first dice stand in for those that
  // are missing, or whose looks aren't on this device.
  static const Object3dProductData* GetDiceWithId(int id, bool defaultDiceIfMissing);
  static bool HasThisDice(int diceId) { return GetDiceWithId(diceId, false) != nullptr; }
  // Makes an entry for dice that the player owns, but whose looks aren't on this device. The player throws these dice
  // from now on.
  static Object3dProductData CreateNewMissingDice(int diceId);
  static Picture GetDiceSpriteById(int diceId);
};

}  // namespace veloria
