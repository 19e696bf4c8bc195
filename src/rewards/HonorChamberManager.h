#pragma once

#include <string>
#include <vector>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// The honour cups: which there are, and which the player has won.
class HonorChamberManager {
 public:
  using Cup = AssetBundlePack::Cup;

  // Adds the game's own cups to the catalogue, and what the configuration tells of all.
  static void Init();
  static void LoadCupInfos();

  // The numbers of the cups won, in that order.
  static std::vector<int> ClientCups();
  static void SetClientCups(const std::vector<int>& cups);
  static void AddNewCup(int cupId);
  // The same as records, without those that this device doesn't know.
  static std::vector<Cup> GetCurrentClientCups();
  static std::string GetCurrentClientCupsAsString();
  // An unknown one has the number alone.
  static Cup CupOf(int cupId);
  static bool HaveCupData(int cupId);
  static std::vector<Cup> GetAllClientCups() { return CupsOf(AssetBundlePack::CupType::Client); }
  static std::vector<Cup> GetAllClanCups() { return CupsOf(AssetBundlePack::CupType::Clan); }

 private:
  static std::vector<Cup> CupsOf(AssetBundlePack::CupType type);
};

}  // namespace veloria
