#include "social/souvenirs/SouvenirGifts.h"

#include "analytics/GameAnalyticsUtil.h"
#include "economy/Economy.h"
#include "economy/ProfileUpload.h"
#include "economy/Trades.h"
#include "services/backend/Social.h"
#include "social/souvenirs/SouvenirPanelUIHelper.h"
#include "ui/UIManager.h"

namespace veloria {

namespace {

void TellOfSouvenir(const char* en, const char* fa) { UIManager::instance->OpenErrorPanel(en, fa); }

SouvenirPriceType PriceTypeOf(const Json& gift) { return static_cast<SouvenirPriceType>(gift["price_type"].As<int>()); }

bool CanPaySouvenir(SouvenirPriceType type, int price) {
  if (type == SouvenirPriceType::Coin) return Economy::CheckCanPayCoinPrice(price, false);
  if (type == SouvenirPriceType::Ticket) return Economy::CheckCanPayTicketPrice(price, false);
  if (type == SouvenirPriceType::DonateTicket) return Economy::CheckCanPayDonateTicketPrice(price);
  return true;
}

void PaySouvenir(SouvenirPriceType type, int price, int id) {
  const std::string sink = "BuySouvenir_" + std::to_string(id);
  if (type == SouvenirPriceType::Coin) Economy::DecreaseCoin(price, sink);
  if (type == SouvenirPriceType::Ticket) Economy::DecreaseTicket(price, sink);
  if (type == SouvenirPriceType::DonateTicket) Economy::DecreaseDonateTicket(price, sink);
}

void GiveBack(const Json& gift) {
  const int price = gift["price"].As<int>();
  using enum Economy::Currency;
  switch (PriceTypeOf(gift)) {
    case SouvenirPriceType::Coin:
      Economy::SetCoin(Economy::Coin() + price);
      return Economy::changed.Invoke(Coin);
    case SouvenirPriceType::Ticket:
      Economy::SetTicket(Economy::Ticket() + price);
      return Economy::changed.Invoke(Ticket);
    case SouvenirPriceType::DonateTicket:
      Economy::SetTicketDonate(Economy::TicketDonate() + price);
      return Economy::changed.Invoke(DonateTicket);
    default:
      return;
  }
}

void Report(const Json& gift, const std::string&) {
  const SouvenirPriceType type = PriceTypeOf(gift);
  if (type == SouvenirPriceType::Coin || type == SouvenirPriceType::Ticket) {
    GameAnalyticsUtil::NewResourceEvent(
        FlowType::Sink,
        type == SouvenirPriceType::Coin ? GameAnalyticsCurrencyType::Coin : GameAnalyticsCurrencyType::Ticket,
        gift["price"].As<float>(), "Souvenir", "Buy_" + gift["id"].As<std::string>());
  }
  ProfileUpload::SaveOnline();
}

const bool isSouvenirTrade = Trades::Know(
    "send_souvenir",
    {.ask =
         [](const Json& gift, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
           Social::SendSouvenir(gift["receiver"].As<std::string>(), gift["id"].As<int>(), gift["price"].As<int>(),
                                PriceTypeOf(gift), gift["anonymous"].As<bool>(), onDone, onError, key);
         },
     .done = Report,
     .refused = GiveBack});

}  // namespace

void SouvenirGifts::BuyAndSendSouvenir(const std::string& receiverId, const AssetBundlePack::Souvenir& souvenir,
                                       bool isAnonymous) {
  UIManager& ui = *UIManager::instance;
  if (ui.loadingPanel->IsActive() || !CanPaySouvenir(souvenir.priceType, souvenir.price)) return;
  ui.ShowLoading(true);
  PaySouvenir(souvenir.priceType, souvenir.price, souvenir.id);
  const Json gift = Json::Record{{"receiver", receiverId},
                                 {"id", souvenir.id},
                                 {"price", souvenir.price},
                                 {"price_type", static_cast<int>(souvenir.priceType)},
                                 {"anonymous", isAnonymous}};
  Trades::Make("send_souvenir", gift, [](Trades::State state, const std::string&) {
    UIManager::instance->ShowLoading(false);
    if (state == Trades::State::Refused) return TellOfSouvenir("Something went wrong!", "خطایی رخ داد!");
    SouvenirPanelUIHelper::Close();
    if (state == Trades::State::Done) {
      TellOfSouvenir("Souvenir Send Successful!", "یادگاری با موفقیت ارسال شد!");
    } else {
      TellOfSouvenir("The connection is weak. Your souvenir will arrive soon.",
                     "ارتباط ضعیف است. یادگاری شما به‌زودی می‌رسد.");
    }
  });
}

void SouvenirGifts::TellStory(const AssetBundlePack::Souvenir& souvenir) {
  if (souvenir.descriptionEn.empty() || souvenir.descriptionFa.empty()) return;
  UIManager::instance->OpenErrorPanel(souvenir.descriptionEn, souvenir.descriptionFa);
}

}  // namespace veloria
