#pragma once

#include <string>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// Souvenirs that players buy for each other. The price is taken when one is sent, and comes back when there is none.
class SouvenirGifts {
 public:
  static void BuyAndSendSouvenir(const std::string& receiverId, const AssetBundlePack::Souvenir& souvenir,
                                 bool isAnonymous);
  // What there is to tell about a souvenir; nothing where a language lacks it.
  static void TellStory(const AssetBundlePack::Souvenir& souvenir);
};

}  // namespace veloria
