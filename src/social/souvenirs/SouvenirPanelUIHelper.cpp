/*
 * Runs the shop of souvenirs, from loading the offers to confirming a purchase. OpenSouvenirPanel
 * asks the server for the current souvenirs, notes the receiver and the window of gifts, and shows
 * the page, which Fill then fills from the catalogue. A tap on a price puts that souvenir into the
 * popup for the purchase, and confirming there passes it on to SouvenirGifts together with the
 * receiver. When the trade ends, SouvenirGifts may call Renew or Close, which work on the page
 * through `instance`.
 */
#include "social/souvenirs/SouvenirPanelUIHelper.h"

#include "base/Json.h"
#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "player/cosmetics/Souvenirs.h"
#include "services/backend/Social.h"
#include "services/packs/AssetBundleManager.h"
#include "social/souvenirs/SouvenirGifts.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(SouvenirSaleItem)
VELORIA_COMPONENT(SouvenirSaleList)
VELORIA_COMPONENT(SouvenirPanelUIHelper)

// --- One souvenir ---

void SouvenirSaleItem::Describe(Type& type) {
  VELORIA_FIELDS(SouvenirSaleItem, souvenirImage, remainingText, priceTxt, ticketObj, coinObj, donateTicketObj);
  VELORIA_OPTIONAL_FIELDS(SouvenirSaleItem, buyButton, soldOut);
  VELORIA_OPERATIONS(SouvenirSaleItem, OnClickThisSouvenir, Buy);
}

void SouvenirSaleItem::SetData(const AssetBundlePack::Souvenir& souvenir) {
  // The item keeps its own copy, which later taps on the story, the price or the confirming button
  // use.
  souvenirData = souvenir;
  souvenirImage->picture = SouvenirUtil::GetSouvenirSpriteById(souvenir.id);
  priceTxt->text = UIManager::SetNut(souvenir.price);
  ticketObj->SetActive(souvenir.priceType == SouvenirPriceType::Ticket);
  coinObj->SetActive(souvenir.priceType == SouvenirPriceType::Coin);
  donateTicketObj->SetActive(souvenir.priceType == SouvenirPriceType::DonateTicket);
  // A negative number of copies counts as none: -2 of 50 reads "0 of 50 left" and shows the
  // souvenir as sold out.
  const int copies = std::max(souvenir.remainingCap, 0);
  const std::string left = "<color=#FFE9A8>" + std::to_string(copies) + "</color>";
  const std::string all = std::to_string(souvenir.maxCap);
  remainingText->Set({.fa = left + " از " + all + " باقی مانده", .en = left + " of " + all + " left"});
  // Both objects are optional in the layout, so each is checked before use.
  if (buyButton) buyButton->SetActive(copies > 0);
  if (soldOut) soldOut->SetActive(copies == 0);
}

void SouvenirSaleItem::OnClickThisSouvenir() { SouvenirGifts::TellStory(souvenirData); }

void SouvenirSaleItem::Buy() { SouvenirPanelUIHelper::instance->OpenSouvenirBuyPanel(souvenirData); }

// --- The shop ---

void SouvenirPanelUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(SouvenirPanelUIHelper, souvenirsController, souvenirBuyPanelObj, selectedSouvenir, anonymousToggle);
  VELORIA_OPERATIONS(SouvenirPanelUIHelper, OnClickBuyAndSendSouvenir);
}

void SouvenirPanelUIHelper::OpenSouvenirPanel(const std::string& receiverId, Object& giftWindow) {
  // The window is held by a Ref, because the answer arrives later and a plain reference might by
  // then point to a destroyed object.
  const auto show = [receiverId, giftWindow = Ref<Object>(giftWindow)](const Post::Respond& reply) {
    const bool isRead = log::Guard("GetSouvenir", [&] {
      // The reply is a single entry but ReadList expects a list, so it is wrapped in a list of one
      // and taken out again.
      Json list = Json::List();
      list.Add(Json::Parse(reply.data));
      SouvenirManager::LoadSouvenirInfos(Challenge::ReadList(list).at(0));
    });
    if (!isRead) return TellOfFailure();
    SouvenirPanelUIHelper& page = Panels::Page<SouvenirPanelUIHelper>("gifts/souvenir-shop", "gifts");
    page.receiverId_ = receiverId;
    page.giftWindow_ = giftWindow;
    UIManager::instance->ShowOver(page.GetObject());
    page.Fill();
  };
  Social::GetSouvenir(WhileLoading(show), WhileLoading(&TellOfFailure));
}

void SouvenirPanelUIHelper::Fill() {
  // A copy, so that the filter below doesn't remove anything from the catalogue itself.
  std::vector<AssetBundlePack::Souvenir> souvenirs = Catalogues::Get().souvenirsData;
  std::erase_if(souvenirs, [](const AssetBundlePack::Souvenir& souvenir) {
    // SetData has no sign for a price in DonateCoin, so these souvenirs are left out along with
    // the disabled ones.
    return !souvenir.enable || souvenir.priceType == SouvenirPriceType::DonateCoin;
  });
  souvenirs.empty() ? souvenirsController->SetEmpty() : souvenirsController->LoadData(std::move(souvenirs));
}

void SouvenirPanelUIHelper::Renew() {
  // The answer to a purchase may come after the player has left the shop, and then it mustn't open
  // again.
  if (!instance || !instance->GetObject().IsActive() || !instance->giftWindow_) return;
  // The popup still shows the old number of copies, so it closes before the shop is loaded anew.
  UIManager::instance->ClosePanel(instance->souvenirBuyPanelObj);
  OpenSouvenirPanel(instance->receiverId_, *instance->giftWindow_);
}

void SouvenirPanelUIHelper::Close() {
  if (!instance) return;
  // Goes from the topmost window down: the popup, the shop, then the window of gifts. Windows that
  // are gone or already closed are skipped.
  for (const Ref<Object>& panel : {instance->souvenirBuyPanelObj, Ref(instance->GetObject()), instance->giftWindow_}) {
    if (panel && panel->IsActive()) UIManager::instance->ClosePanel(panel);
  }
}

void SouvenirPanelUIHelper::OpenSouvenirBuyPanel(const AssetBundlePack::Souvenir& souvenir) {
  selectedSouvenir->SetData(souvenir);
  anonymousToggle->Set(false);  // players must choose for each gift anew whether they give it anonymously
  UIManager::instance->OpenPopup(souvenirBuyPanelObj);
}

void SouvenirPanelUIHelper::OnClickBuyAndSendSouvenir() {
  SouvenirGifts::BuyAndSendSouvenir(receiverId_, selectedSouvenir->souvenirData, anonymousToggle->IsOn());
}

}  // namespace veloria
