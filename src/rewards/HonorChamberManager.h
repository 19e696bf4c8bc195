#pragma once

#include <string>
#include <vector>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// The honour cups: the catalogue of all cups, and the list of those that the player has won.
class HonorChamberManager {
 public:
  using Cup = AssetBundlePack::Cup;

  // Adds the game's own honour cups to the catalogue, and then reads the descriptions of all cups from the
  // configuration.
  static void Init();
  static void LoadCupInfos();

  // The numbers of the cups that the player has won, in the order in which they were won.
  static std::vector<int> ClientCups();
  static void SetClientCups(const std::vector<int>& cups);
  static void AddNewCup(int cupId);
  // The honour cups that the player has won, as far as this device's catalogue contains them.
  static std::vector<Cup> GetCurrentClientCups();
  static std::string GetCurrentClientCupsAsString();
  // The data of an honour cup. For an unknown cup they contain only its number.
  static Cup CupOf(int cupId);
  static bool HaveCupData(int cupId);
  static std::vector<Cup> GetAllClientCups() { return CupsOf(AssetBundlePack::CupType::Client); }
  static std::vector<Cup> GetAllClanCups() { return CupsOf(AssetBundlePack::CupType::Clan); }

 private:
  static std::vector<Cup> CupsOf(AssetBundlePack::CupType type);
};

}  // namespace veloria
