#pragma once

#include "services/packs/ShopItems.h"

namespace veloria {

// Finds the designs of dice that players can own.
class CosmeticsUtil {
 public:
  // The dice with this id; null when there are none. With `defaultDiceIfMissing`, the first dice are used in place of
  // those that are missing, or whose pictures aren't on this device.
  static const Object3dProductData* GetDiceWithId(int id, bool defaultDiceIfMissing);
  static bool HasThisDice(int diceId) { return GetDiceWithId(diceId, false) != nullptr; }
  // Makes an entry for dice that the player owns, but whose pictures aren't on this device. The player throws these
  // dice from now on.
  static Object3dProductData CreateNewMissingDice(int diceId);
  static Picture GetDiceSpriteById(int diceId);
};

}  // namespace veloria
