/*
 * Shows the window for both exchanges and passes the player's clicks on to
 * CoinToTicketConvertManager. All amounts come from the manager, and OnEnable redraws everything
 * from them, both when the window appears and when the manager calls Refresh after a video. The
 * window itself changes no balance. ExchangeRow uses the same IsOffered test to decide whether its
 * row in the shop is visible.
 */
#include "shop/offers/CoinToTicketConvertUIHelper.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "games/progression/ExpManager.h"
#include "player/economy/Economy.h"
#include "shop/offers/CoinToTicketConvertManager.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(ExchangeRow)
VELORIA_COMPONENT(CoinToTicketConvertUIHelper)

void ExchangeRow::OnEnable() { GetObject().SetActive(CoinToTicketConvertManager::instance->IsOffered()); }

void CoinToTicketConvertUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(CoinToTicketConvertUIHelper, coinToTicketConvertObj, coins, tickets, coinToTicketConvertInfoText,
                 films, adCountTxt, watchAdsBtn, notEnoughCoinObj, coinToTicketConvertDisableObj, ticketToExpConvertObj,
                 paidTickets, experience, ticketToExpConvertInfoText, ticketToExpConvertPriceTxt, buyExpBtn,
                 notEnoughTicketObj);
  VELORIA_OPERATIONS(CoinToTicketConvertUIHelper, OnClickWatchAds, OnClickBuyExp);
}

void CoinToTicketConvertUIHelper::Open() { UIManager::instance->OpenPopup(Panels::Page("gifts/exchange")); }

// A closed window needs no update, because OnEnable fills it in when it is next shown.
void CoinToTicketConvertUIHelper::Refresh() {
  if (instance && instance->IsShown()) instance->OnEnable();
}

void CoinToTicketConvertUIHelper::OnEnable() {
  using Manager = CoinToTicketConvertManager;
  const Manager& manager = *Manager::instance;
  // Both optional offers are dereferenced below, which is only valid after this test.
  if (!manager.IsOffered()) return;
  const auto& [providers, coin, ticket, adCount, showsTickets] = *manager.coinToTicketPackageInfo;
  const std::string coinText = UIManager::SetNut(coin), ticketText = std::to_string(ticket),
                    filmText = std::to_string(adCount);
  const int watched = Manager::CoinToTicketAdWatchCount();
  coinToTicketConvertObj->SetActive(showsTickets);
  coins->text = coinText;
  tickets->text = UIManager::SetNut(ticket);
  coinToTicketConvertInfoText->Set(
      {.fa = "تبدیل " + coinText + " سکه به " + ticketText + " بلیت با دیدن " + filmText + " ویدیو",
       .en = "Convert " + coinText + " coins to " + ticketText + " tickets by watching " + filmText +
             (adCount == 1 ? " ad" : " ads")});
  adCountTxt->text = std::to_string(watched) + " / " + filmText;
  // How many icons for video adverts fit into the window in which players exchange coins for tickets.
  constexpr int mostFilms = 3;
  // Since OnEnable runs again at each Refresh, the old icons must go first, or they would pile up.
  films->DestroyChildren();
  // Example: with an adCount of 5 and 2 videos watched, three icons appear and two are marked as
  // seen, while the text above still says "2 / 5".
  for (int i = 0; i < std::min(adCount, mostFilms); ++i) {
    Instantiate("gifts/film", films.Get()).Get("seen").SetActive(i < watched);
  }
  const bool isLocked = Manager::IsLocked();
  const bool hasCoins = Economy::Coin() >= coin;
  // Exactly one of these three objects is active. The lock comes first: a player who must wait
  // sees neither the button nor the hint about too few coins.
  coinToTicketConvertDisableObj->SetActive(isLocked);
  watchAdsBtn->SetActive(!isLocked && hasCoins);
  notEnoughCoinObj->SetActive(!isLocked && !hasCoins);

  const auto& [price, exp, showsExp] = *manager.ticketToXpPackageInfo;
  const std::string priceText = UIManager::SetNut(price), expText = std::to_string(exp);
  ticketToExpConvertObj->SetActive(showsExp);
  paidTickets->text = ticketToExpConvertPriceTxt->text = priceText;
  experience->text = UIManager::SetNut(exp);
  ticketToExpConvertInfoText->Set({.fa = "تبدیل " + priceText + " بلیت به " + expText + " امتیاز تجربه",
                                   .en = "Convert " + priceText + " tickets to " + expText + " experience"});
  // This part has no lock, so the balance alone chooses between the button and the hint.
  const bool hasTickets = Economy::FreeTickets() >= price;
  buyExpBtn->SetActive(hasTickets);
  notEnoughTicketObj->SetActive(!hasTickets);
}

void CoinToTicketConvertUIHelper::OnClickWatchAds() { CoinToTicketConvertManager::instance->WatchAdsRequest(); }

void CoinToTicketConvertUIHelper::OnClickBuyExp() {
  // The level must be tested here, because ConvertTicketToExp doesn't look at it and would take
  // the tickets anyway.
  if (ExpManager::instance->IsComplete()) {
    return Tell(
        {.fa = "بالاترین سطح را پر کرده‌اید و تجربهٔ بیشتری نمی‌گیرید",
         .en = "You have filled the highest level: there is no more experience to gain"});
  }
  // Nothing is paid until the callback runs. ConvertTicketToExp then reads the offer and the
  // balance afresh.
  PopupManager::Ask(areYouSure, [] { CoinToTicketConvertManager::instance->ConvertTicketToExp(); });
  PopupManager::ShowPrice({.tickets = CoinToTicketConvertManager::instance->ticketToXpPackageInfo->ticket});
}

}  // namespace veloria
