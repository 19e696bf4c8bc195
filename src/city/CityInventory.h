#pragma once

#include <vector>

#include "city/CityModels.h"
#include "engine/ui/Event.h"

namespace veloria {

// The souvenirs that a player owns but hasn't placed in the open city. The player can take them from here to build.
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
  // The ids of the souvenirs that can still be placed in the city, one entry for each copy.
  std::vector<int> souvenirs_;
};

}  // namespace veloria
