/*
 * Keeps the unplaced souvenirs as a flat list of ids, with one entry per copy, and groups them
 * only when a list for display is asked for. Placing a souvenir removes one entry and restoring
 * adds one, and both raise `changed`.
 */
#include "city/CityInventory.h"

#include "base/FindBy.h"
#include "base/Log.h"
#include "city/world/CityTileController.h"
#include "city/world/CityTileHelper.h"
#include "city/world/CityWorld.h"
#include "player/cosmetics/Souvenirs.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

void CityInventory::Fill(const std::vector<SouvenirClientData>& souvenirs) {
  souvenirs_.clear();
  for (const SouvenirClientData& souvenir : souvenirs) souvenirs_.push_back(souvenir.itemId);
  changed.Invoke();
}

std::vector<CitySouvenirData> CityInventory::GetUpdatedCitySouvenirsList() const {
  std::vector<CitySouvenirData> list;
  for (const int id : souvenirs_) {
    // Searches again for each id, since adding to the list can move its entries and make older
    // pointers invalid. The ids 7, 3, 7 give 7 with count 2, then 3 with count 1.
    CitySouvenirData* known = FindBy(list, &CitySouvenirData::id, id);
    if (!known) known = &list.emplace_back(CitySouvenirData{id, 0, SouvenirUtil::GetSouvenirSpriteById(id)});
    ++known->count;
  }
  return list;
}

bool CityInventory::CreateTileInMap(int souvenirId) {
  const auto copy = std::ranges::find(souvenirs_, souvenirId);
  if (copy == souvenirs_.end()) {
    log::Warning("Cannot place souvenir " + std::to_string(souvenirId) +
                 ": it is no longer available in the city inventory.");
    return false;
  }
  CityTileController& tile = CityWorld::instance->Create(souvenirId);
  if (!tile.PlaceInFirstAvailableCell()) {
    tile.GetObject().SetActive(false);
    tile.GetObject().Destroy();
    return false;
  }
  PlaySound(AudioManager::instance->bubble);
  tile.helper->PlayCreateAnimation();
  // The souvenir comes from the shelf, where the player has just tapped it.
  tile.helper->SlideFrom(CityWorld::instance->PointerPlace() - tile.GetObject().AnchoredPosition());
  // Removed only after the tile has found a cell, so a failed placement costs no copy, and before
  // the events, so listeners see the new list. Nothing above may change souvenirs_, or `copy`
  // would be invalid.
  souvenirs_.erase(copy);
  CityWorld::instance->edited.Invoke();
  changed.Invoke();
  return true;
}

void CityInventory::RestoreSouvenir(int souvenirId) {
  // The copy goes to the end of the list, or joins its group in the display list if other copies
  // are left.
  souvenirs_.push_back(souvenirId);
  changed.Invoke();
}

}  // namespace veloria
