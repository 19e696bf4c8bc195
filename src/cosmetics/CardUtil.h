#pragma once

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// The picture by which a back or a deck is shown. A stand-in when its content isn't on this device.
Picture CardPicture(CardSet set, int id);

class HonorCupUtil {
 public:
  // An unknown cup has neither name nor kind.
  static AssetBundlePack::Cup GetHonorCupById(int id);
  static Picture GetHonorCupSpriteById(int id) { return GetHonorCupById(id).sprite; }
};

}  // namespace veloria
