#pragma once

#include <string>

#include "services/packs/AssetBundlePack.h"

namespace veloria {

// Lets players buy souvenirs for other players. The buyer pays when the souvenir is sent, and gets the price back if it
// was sold out.
class SouvenirGifts {
 public:
  static void BuyAndSendSouvenir(const std::string& receiverId, const AssetBundlePack::Souvenir& souvenir,
                                 bool isAnonymous);
  // Shows the text about a souvenir's history, if there is one in the player's language.
  static void TellStory(const AssetBundlePack::Souvenir& souvenir);
};

}  // namespace veloria
