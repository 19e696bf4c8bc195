#pragma once

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// The picture with which the shop and the profile show a card back or a deck. If that picture isn't on this device,
// another one takes its place.
Picture CardPicture(CardSet set, int id);

class HonorCupUtil {
 public:
  // Finds an honour cup, a trophy on players' profiles, by its id. For an unknown id the result has neither name nor
  // kind.
  static AssetBundlePack::Cup GetHonorCupById(int id);
  static Picture GetHonorCupSpriteById(int id) { return GetHonorCupById(id).sprite; }
};

}  // namespace veloria
