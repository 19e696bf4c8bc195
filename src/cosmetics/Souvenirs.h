#pragma once

#include "services/packs/AssetBundlePack.h"
#include "settings/Challenge.h"

namespace veloria {

// What players give each other to remember something by.
class SouvenirManager {
 public:
  // Takes over prices, names and how many are left. Those that are still to be had come first.
  static void LoadSouvenirInfos(const Challenge& record);
};

class SouvenirUtil {
 public:
  // A disabled one stands in for an unknown one.
  static AssetBundlePack::Souvenir GetSouvenirById(int souvenirId);
  static Picture GetSouvenirSpriteById(int souvenirId) { return GetSouvenirById(souvenirId).sprite; }
};

}  // namespace veloria
