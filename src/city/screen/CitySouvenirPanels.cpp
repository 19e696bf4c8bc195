/*
 * Handles single souvenirs on the city's screen: the owner's buttons for the selected one, and the
 * card with a souvenir's rarity and number of copies. The buttons' actions go through Act, which
 * ends the selection before it changes the tile.
 */
#include "city/screen/CitySouvenirPanels.h"

#include "base/Words.h"
#include "city/CityConfig.h"
#include "city/screen/CityLists.h"
#include "city/world/CityWorld.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/text/Factors.h"
#include "engine/ui/Button.h"
#include "engine/ui/Translation.h"
#include "player/cosmetics/Souvenirs.h"

namespace veloria {

VELORIA_COMPONENT(CityOptionsPanelHelper)
VELORIA_COMPONENT(CitySouvenirCard)

void CityOptionsPanelHelper::Describe(Type& type) {
  VELORIA_FIELDS(CityOptionsPanelHelper, btnScale, currentScaleText, shelf);
  VELORIA_OPERATIONS(CityOptionsPanelHelper, Delete, Flip, Scale);
}

void CityOptionsPanelHelper::SetupPanel(const CityTileController& tile) {
  // A tile with scale 1 and maximum 1 already counts as largest: it shows "MAX", and its button is
  // disabled because there is no other size.
  const bool isLargest = tile.scaleMultiplier >= tile.maxScaleMultiplier;
  currentScaleText->text = isLargest ? Present({.fa = "بزرگ‌ترین", .en = "MAX"})
                                     : FactorText(std::to_string(tile.scaleMultiplier));
  btnScale->interactable = tile.maxScaleMultiplier > 1 && tile.CanChangeScale();
}

void CityOptionsPanelHelper::Delete() {
  // Must come before Act, because the flight back to the list needs the tile while it is still in
  // the city.
  if (const Ref<CityTileController> tile = CityWorld::instance->currentSelectedTile) shelf->TakeBack(*tile);
  Act(&CityTileController::Remove);
}

void CityOptionsPanelHelper::Act(void (CityTileController::*act)(bool)) {
  CityWorld& city = *CityWorld::instance;
  // Keeps its own reference to the tile, since the next line ends the selection. If nothing is
  // selected, the action is skipped.
  const Ref<CityTileController> tile = city.currentSelectedTile;
  city.CloseSelection();
  if (tile) ((*tile).*act)(true);
}

void CitySouvenirCard::Describe(Type& type) {
  VELORIA_FIELDS(CitySouvenirCard, souvenirInfoSouvenirImage, souvenirInfoNameText, souvenirInfoTypeText,
                 souvenirInfoEditionText, souvenirInfoTypeObjs);
}

void CitySouvenirCard::SetupSouvenirInfoPanel(int souvenirId) {
  static const Words rarities[] = {{.fa = "عادی", .en = "Normal"},
                                   {.fa = "خاص", .en = "Rare"},
                                   {.fa = "خفن", .en = "Epic"},
                                   {.fa = "شگفت‌انگیز", .en = "Legendary"},
                                   {.fa = "افسانه‌ای", .en = "Mega legendary"}};
  const AssetBundlePack::Souvenir souvenir = SouvenirUtil::GetSouvenirById(souvenirId);
  // The rarity follows from the largest allowed scale: a maximum of 1 gives index 0, "Normal",
  // with no signs, and a maximum of 3 gives index 2, "Epic", with the first two signs shown.
  const auto rarity = static_cast<std::size_t>(CityConfig::GetSouvenirMaxScaleMultiplier(souvenir)) - 1;
  souvenirInfoSouvenirImage->picture = souvenir.sprite;
  souvenirInfoNameText->Set(souvenir.name);
  if (rarity < std::size(rarities)) souvenirInfoTypeText->Set(rarities[rarity]);
  for (std::size_t i = 0; i < souvenirInfoTypeObjs.size(); ++i) souvenirInfoTypeObjs[i]->SetActive(i < rarity);
  const std::string copies = "<color=#FFE9A8>" + std::to_string(souvenir.maxCap) + "</color>";
  souvenirInfoEditionText->Set({.fa = "مجموع نسخه‌ها: " + copies, .en = "Total editions: " + copies});
}

}  // namespace veloria
