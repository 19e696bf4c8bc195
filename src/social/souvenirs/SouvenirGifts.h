#pragma once

#include <string>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// Souvenirs that players buy for each other. The price is taken when a souvenir is sent, and given back if the souvenir
// is sold out.
class SouvenirGifts {
 public:
  static void BuyAndSendSouvenir(const std::string& receiverId, const AssetBundlePack::Souvenir& souvenir,
                                 bool isAnonymous);
  // Shows the text about a souvenir's history, if there is one in the player's language.
  static void TellStory(const AssetBundlePack::Souvenir& souvenir);
};

}  // namespace veloria
