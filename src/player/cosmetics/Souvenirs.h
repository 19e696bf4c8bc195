#pragma once

#include "services/packs/AssetBundlePack.h"
#include "services/settings/Challenge.h"

namespace veloria {

// Souvenirs, which players give each other.
class SouvenirManager {
 public:
  // Reads the prices, names and remaining copies of all souvenirs from the configuration. Souvenirs that are still for
  // sale come first in the catalogue.
  static void LoadSouvenirInfos(const Challenge& record);
};

class SouvenirUtil {
 public:
  // The souvenir with this id. For an unknown one gives a disabled stand-in.
  static AssetBundlePack::Souvenir GetSouvenirById(int souvenirId);
  static Picture GetSouvenirSpriteById(int souvenirId) { return GetSouvenirById(souvenirId).sprite; }
};

}  // namespace veloria
