#pragma once

#include <string>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// Souvenirs that players buy for each other. The price is taken when a souvenir is sent, and comes back when there is
// none left.
class SouvenirGifts {
 public:
  static void BuyAndSendSouvenir(const std::string& receiverId, const AssetBundlePack::Souvenir& souvenir,
                                 bool isAnonymous);
  // Shows the story of a souvenir, if it is written in the player's language.
  static void TellStory(const AssetBundlePack::Souvenir& souvenir);
};

}  // namespace veloria
