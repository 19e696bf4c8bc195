#pragma once

#include <string>
#include <vector>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// The honour cups: those that exist, and those that the player has won.
class HonorChamberManager {
 public:
  using Cup = AssetBundlePack::Cup;

  // Adds the game's own cups to the catalogue, and then reads what the configuration tells about all cups.
  static void Init();
  static void LoadCupInfos();

  // The numbers of the cups that the player has won, in the order in which they were won.
  static std::vector<int> ClientCups();
  static void SetClientCups(const std::vector<int>& cups);
  static void AddNewCup(int cupId);
  // The cups that the player has won, without those that aren't in this device's catalogue.
  static std::vector<Cup> GetCurrentClientCups();
  static std::string GetCurrentClientCupsAsString();
  // The record of a cup. For an unknown cup it contains only the number.
  static Cup CupOf(int cupId);
  static bool HaveCupData(int cupId);
  static std::vector<Cup> GetAllClientCups() { return CupsOf(AssetBundlePack::CupType::Client); }
  static std::vector<Cup> GetAllClanCups() { return CupsOf(AssetBundlePack::CupType::Clan); }

 private:
  static std::vector<Cup> CupsOf(AssetBundlePack::CupType type);
};

}  // namespace veloria
