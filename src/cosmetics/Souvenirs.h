#pragma once

#include "services/packs/AssetBundlePack.h"
#include "settings/Challenge.h"

namespace veloria {

// Souvenirs, which players give each other.
class SouvenirManager {
 public:
  // Takes over prices, names and how many are left. Souvenirs that can still be had come first.
  static void LoadSouvenirInfos(const Challenge& record);
};

class SouvenirUtil {
 public:
  // The souvenir with this id. For an unknown one gives a disabled stand-in.
  static AssetBundlePack::Souvenir GetSouvenirById(int souvenirId);
  static Picture GetSouvenirSpriteById(int souvenirId) { return GetSouvenirById(souvenirId).sprite; }
};

}  // namespace veloria
