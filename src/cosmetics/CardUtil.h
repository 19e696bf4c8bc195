#pragma once

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// The picture with which the shop and the profile show a card back or a deck. If the picture isn't on this device, this
// is a stand-in.
Picture CardPicture(CardSet set, int id);

class HonorCupUtil {
 public:
  // Finds an honour cup by its id. For an unknown id the result has neither name nor kind.
  static AssetBundlePack::Cup GetHonorCupById(int id);
  static Picture GetHonorCupSpriteById(int id) { return GetHonorCupById(id).sprite; }
};

}  // namespace veloria
