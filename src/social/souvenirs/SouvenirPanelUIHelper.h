#pragma once

#include <string>

#include "services/packs/AssetBundlePack.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class Image;
class Text;
class Toggle;
class Translation;

// A souvenir in the shop, with the number of copies left. A tap on the price begins the purchase.
class SouvenirSaleItem : public Component {
 public:
  Ref<Image> souvenirImage;
  Ref<Translation> remainingText;
  Ref<Text> priceTxt;
  Ref<Object> ticketObj;
  Ref<Object> coinObj;
  Ref<Object> donateTicketObj;
  Ref<Object> buyButton;
  Ref<Object> soldOut;

  AssetBundlePack::Souvenir souvenirData;

  void SetData(const AssetBundlePack::Souvenir& souvenir);
  // Shows the text about the souvenir's history.
  void OnClickThisSouvenir();
  void Buy();
  static void Describe(Type& type);
};

class SouvenirSaleList
    : public PooledList<AssetBundlePack::Souvenir, SouvenirSaleItem, &AssetBundlePack::Souvenir::id> {};

// The shop in which players buy souvenirs for each other.
class SouvenirPanelUIHelper : public Component {
 public:
  static inline Ref<SouvenirPanelUIHelper> instance;

  Ref<SouvenirSaleList> souvenirsController;
  Ref<Object> souvenirBuyPanelObj;
  Ref<SouvenirSaleItem> selectedSouvenir;
  Ref<Toggle> anonymousToggle;

  // Opens the shop in which the player buys a souvenir for the player with this id. `giftWindow` is the window from
  // which the shop was opened.
  static void OpenSouvenirPanel(const std::string& receiverId, Object& giftWindow);
  // Updates how many copies of each souvenir are left.
  static void Renew();
  // Closes the shop of souvenirs and the window of gifts below it.
  static void Close();
  void OpenSouvenirBuyPanel(const AssetBundlePack::Souvenir& souvenir);
  void OnClickBuyAndSendSouvenir();

  static void Describe(Type& type);

 private:
  void Fill();

  std::string receiverId_;
  Ref<Object> giftWindow_;
};

}  // namespace veloria
