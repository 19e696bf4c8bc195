/*
 * Looks up dice by id and supplies replacements for those that the catalogue lacks or can't show.
 */
#include "player/cosmetics/CosmeticsUtil.h"

#include "base/FindBy.h"
#include "player/cosmetics/ShopInfo.h"
#include "services/packs/AssetBundleManager.h"

namespace veloria {

const Object3dProductData* CosmeticsUtil::GetDiceWithId(int id, bool defaultDiceIfMissing) {
  const Object3dProductData* dice = FindBy(Catalogues::Get().DicesData, &Object3dProductData::id, id);
  const auto& missing = AssetBundleManager::instance->missingDice.textures;
  // An entry that carries the textures of `missingDice`, as those from `CreateNewMissingDice` do,
  // has no pictures of its own.
  const bool isHere = dice && !dice->textures.empty() && dice->textures != missing;
  if (!defaultDiceIfMissing || isHere) return dice;
  // Passing false ends the search here; with true, missing dice 0 would make this call itself
  // forever.
  return GetDiceWithId(0, false);
}

Object3dProductData CosmeticsUtil::CreateNewMissingDice(int diceId) {
  ShopInfo::instance->selectedDiceId = diceId;
  Object3dProductData dice = AssetBundleManager::instance->missingDice;
  dice.id = diceId;
  return dice;
}

Picture CosmeticsUtil::GetDiceSpriteById(int diceId) {
  const Object3dProductData* dice = GetDiceWithId(diceId, false);
  return dice ? dice->sprites.front() : AssetBundleManager::instance->missingDiceIcon;
}

}  // namespace veloria
