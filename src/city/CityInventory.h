#pragma once

#include <vector>

#include "city/CityModels.h"
#include "engine/ui/Event.h"

namespace veloria {

// The souvenirs of the open city's owner that have no place in the city yet.
class CityInventory {
 public:
  Event<> changed;

  void Fill(const std::vector<SouvenirClientData>& souvenirs);
  // One entry for each souvenir, in the order in which the owner got them.
  std::vector<CitySouvenirData> GetUpdatedCitySouvenirsList() const;

  // Puts a copy into the city. False when there is none, or no room for it.
  bool CreateTileInMap(int souvenirId);
  void RestoreSouvenir(int souvenirId);

 private:
  std::vector<int> souvenirs_;  // their ids in the catalogue, one for each copy
};

}  // namespace veloria
