#pragma once

#include <vector>

#include "city/CityModels.h"
#include "engine/ui/Event.h"

namespace veloria {

// The souvenirs that the open city's owner has, but hasn't placed in the city.
class CityInventory {
 public:
  Event<> changed;

  void Fill(const std::vector<SouvenirClientData>& souvenirs);
  // Lists the souvenirs that aren't placed in the city, in the order in which the owner got them.
  std::vector<CitySouvenirData> GetUpdatedCitySouvenirsList() const;

  // Puts a copy of a souvenir into the city. False when no copy is left, or when the city has no room for it.
  bool CreateTileInMap(int souvenirId);
  void RestoreSouvenir(int souvenirId);

 private:
  std::vector<int> souvenirs_;  // the ids of the souvenirs that aren't placed in the city, with an entry for each copy
};

}  // namespace veloria
