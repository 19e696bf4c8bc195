/*
 * Exchanges coins for tickets once enough video adverts have been watched, and tickets for
 * experience, on terms that come from the configuration. Init reads both exchanges into the two
 * optional fields, and OpenAndInit opens the window only if both are filled. On the way to
 * tickets, WatchAdsRequest checks the player and requests a video, CountFilm adds it to a count in
 * the preferences, and the last one leads to Convert, which moves the currencies and starts the
 * wait of 24 hours. ConvertTicketToExp needs neither videos nor a wait.
 */
#include "shop/offers/CoinToTicketConvertManager.h"

#include "ads/AdsManager.h"
#include "base/AtStart.h"
#include "base/Error.h"
#include "base/Json.h"
#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Preferences.h"
#include "games/progression/GameRewards.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/ServerClock.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/settings/Configuration.h"
#include "shop/checkout/Checkout.h"
#include "shop/offers/CoinToTicketConvertUIHelper.h"
#include "social/push/NotificationsManager.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(CoinToTicketConvertManager)

namespace {

using CoinsToTickets = CoinToTicketConvertManager::CoinToTicketDataInfo;
using TicketsToXp = CoinToTicketConvertManager::TicketToXpDataInfo;
using Currency = GameAnalyticsCurrencyType;

constexpr const char* watchedKey = "coin_to_ticket_ad_watch_count";
constexpr const char* claimedKey = "coin_to_ticket_last_claim_time";
constexpr const char* infoKey = "coin_to_ticket_info";

VELORIA_AT_START {
  StartSteps::Register("CoinToTicketConvertManager.Init", [] { CoinToTicketConvertManager::instance->Init(); });
}

// Returns null if the record or the step is absent, and logs which of the two it was, so that
// callers only need to test for null.
const Challenge::Step* FindExchange(const char* name) {
  const Challenge* record = Challenge::Find(Configuration::GameData(), "coin_to_ticket");
  const Challenge::Step* step = record ? record->FindStep(name) : nullptr;
  if (!record) log::Error("coin_to_ticket Key Not Found In GameData");
  if (record && !step) log::Error(std::string(name) + " Key Not Found In coin_to_ticket");
  return step;
}

// Reads from the configuration how many tickets the player can get for how many coins. Returns nothing if the
// configuration has switched this exchange off, for example by a number of -1.
std::optional<CoinsToTickets> GetCoinToTicketPackageData() {
  const Challenge::Step* step = FindExchange("first_config");
  if (!step) return {};
  std::string providers;
  if (!ChallengeStepUtil::TryGetWinConditionItemValue(step, "ad_provider", providers)) {
    // If the configuration doesn't name the advertising networks, throws an exception instead of returning nothing, so
    // that the number of video adverts that the player has already watched isn't deleted.
    throw Error("ad_provider Key Not Found In first_config");
  }
  // If `enable` isn't 1, the result is still a full offer: isEnable decides whether the window
  // shows this part, but IsOffered doesn't look at it.
  CoinsToTickets info{.adProviderTypes = AdsUtil::GetAdsProviderList(providers),
                      .coin = step->Number("coin"),
                      .targetTicket = step->Number("target_ticket"),
                      .adCount = step->Number("ad_count"),
                      .isEnable = step->Number("enable") == 1};
  if (info.coin < 0 || info.targetTicket < 0 || info.adCount < 0 || info.adProviderTypes.empty()) return {};
  return info;
}

// IsOffered needs both exchanges, so an empty result here also takes the exchange of coins for
// tickets out of the shop.
std::optional<TicketsToXp> GetTicketToXpPackageData() {
  const Challenge::Step* step = FindExchange("second_config");
  if (!step) return {};
  const TicketsToXp info{
      .ticket = step->Number("target_ticket"), .exp = step->Number("exp"), .isEnable = step->Number("enable") == 1};
  if (info.ticket < 0 || info.exp < 0) return {};
  return info;
}

// Turns the offer into the text that StoredInfo reads at a later start. The networks are written
// as the numbers of their enum values.
std::string Write(const CoinsToTickets& info) {
  Json providers = Json::List();
  for (const AdProviderType type : info.adProviderTypes) providers.Add(static_cast<int>(type));
  return Json(Json::Record{{"adProviderTypes", providers},
                           {"coin", info.coin},
                           {"targetTicket", info.targetTicket},
                           {"adCount", info.adCount},
                           {"isEnable", info.isEnable}})
      .Write();
}

// Returns the offer that an earlier ReadConfiguration stored, or nothing if none was stored. The
// networks and isEnable aren't read back, because the comparison of two offers ignores them.
std::optional<CoinsToTickets> StoredInfo() {
  std::optional<CoinsToTickets> info;
  const std::string text = Preferences::GetString(infoKey);
  if (text.empty()) return info;
  log::Guard(infoKey, [&] {
    const Json stored = Json::Parse(text);
    info = {.coin = stored.GetChecked("coin", 0),
            .targetTicket = stored.GetChecked("targetTicket", 0),
            .adCount = stored.GetChecked("adCount", 0)};
  });
  return info;
}

void Report(FlowType flow, Currency currency, int amount, const char* item) {
  GameAnalyticsUtil::NewResourceEvent(flow, currency, static_cast<float>(amount), "Ingame", item);
}

}  // namespace

void CoinToTicketConvertManager::Describe(Type& type) { VELORIA_OPERATIONS(CoinToTicketConvertManager, OpenAndInit); }

int CoinToTicketConvertManager::CoinToTicketAdWatchCount() { return Preferences::GetInt(watchedKey); }

// Without a stored time the player has never claimed, so nothing is locked. Otherwise the age in
// seconds decides: at 86399 the exchange is still locked, at 86400 it is open again.
bool CoinToTicketConvertManager::IsLocked() {
  constexpr double day = 86400;
  const std::string claimed = Preferences::GetString(claimedKey);
  return !claimed.empty() && ServerClock::AgeOf(ServerClock::Read(claimed)) < day;
}

void CoinToTicketConvertManager::Init() {
  log::Guard("CoinToTicketConvertManager Init Err", [&] { ReadConfiguration(); });
}

// The order matters: the stored offer must be compared with the new one before it is overwritten.
// Otherwise both would be equal and the old count would survive a changed offer.
void CoinToTicketConvertManager::ReadConfiguration() {
  coinToTicketPackageInfo = GetCoinToTicketPackageData();
  ticketToXpPackageInfo = GetTicketToXpPackageData();
  const auto stored = StoredInfo();
  // An exchange that is now switched off also differs from the stored one, so it resets the count,
  // too. Example: after 2 videos for an offer of 500 coins, a new price of 600 sets the count back
  // to 0.
  if (stored && stored != coinToTicketPackageInfo) Preferences::SetInt(watchedKey, 0);
  if (coinToTicketPackageInfo) Preferences::SetString(infoKey, Write(*coinToTicketPackageInfo));
}

void CoinToTicketConvertManager::OpenAndInit() {
  if (IsOffered()) CoinToTicketConvertUIHelper::Open();
}

// --- Coins to tickets ---

void CoinToTicketConvertManager::WatchAdsRequest() {
  if (!coinToTicketPackageInfo || IsLocked()) return;
  // Here the coins are only checked, and exactly the price is enough. Convert takes them after the
  // last video.
  if (Economy::Coin() < coinToTicketPackageInfo->coin) {
    return TellOfFewCoins();
  }
  const Sale tickets{.coins = coinToTicketPackageInfo->coin, .bringsTickets = coinToTicketPackageInfo->targetTicket};
  // If the player can't own that many more tickets, stops before they watch a video advert for nothing.
  if (!Checkout::CheckBalanceLimits(tickets)) return;
  // The answer comes later, so the callback keeps a Ref and tests it before use, in case the
  // manager no longer exists by then.
  AdsManager::RequestVideoAd(
      {.ItemId = "coin_to_ticket", .ProviderTypes = coinToTicketPackageInfo->adProviderTypes},
      [self = Ref(*this)] {
        if (self) self->CountFilm();
      },
      AdsManager::TellOfNoReward);
}

// Example: with an adCount of 3 and 2 videos stored, the count becomes 3 and Convert runs, which
// sets it back to 0. Refresh comes last, so that an open window shows the count and the lock as
// they are after the exchange.
void CoinToTicketConvertManager::CountFilm() {
  if (!coinToTicketPackageInfo) return;
  const int count = CoinToTicketAdWatchCount() + 1;
  Preferences::SetInt(watchedKey, count);
  if (count >= coinToTicketPackageInfo->adCount) Convert();
  CoinToTicketConvertUIHelper::Refresh();
}

void CoinToTicketConvertManager::Convert() {
  // This is a copy, so the amounts that are taken, given and reported stay the same to the end of
  // the method.
  const auto [providers, coin, ticket, adCount, isEnable] = *coinToTicketPackageInfo;
  const auto note = [] { Preferences::SetString(claimedKey, ServerClock::Write(ServerClock::Now())); };
  {
    // The changes in this block belong together: the count starts again, the wait begins, the
    // coins go and the tickets come.
    const Preferences::Hold hold;
    Preferences::SetInt(watchedKey, 0);
    note();
    Economy::DecreaseCoin(coin, "Exchange");
    Economy::IncreaseTicket(static_cast<float>(ticket), "Exchange_" + std::to_string(coin));
  }
  Report(FlowType::Sink, Currency::Coin, coin, "Exchange");
  Report(FlowType::Source, Currency::Ticket, ticket, "Exchange");
  UIManager::instance->GoToMainMenu();
  ProfileUpload::SaveOnline();
  // The time was already stored above, so the lock holds at once. Passing `note` here lets the
  // clock store the time again under the same key when it calls back.
  ServerClock::Ask(note);
  NotificationsManager::SetNotification("CoinToTicketConvert");
}

// --- Tickets to experience ---

void CoinToTicketConvertManager::ConvertTicketToExp() {
  // Checks the offer and the balance itself, since time can pass between the question in the
  // window and this call.
  if (!ticketToXpPackageInfo) return;
  const auto [ticket, exp, isEnable] = *ticketToXpPackageInfo;
  if (Economy::FreeTickets() < ticket) return TellOfFewTickets();
  {
    const Preferences::Hold hold;
    Economy::DecreaseTicket(ticket, "TicketToExp_" + std::to_string(ticket));
    GameRewards::instance->IncreaseExp(exp);
  }
  Report(FlowType::Sink, Currency::Ticket, ticket, "TicketToExp");
  EventUtil::SendEvent("TicketToExp");
  UIManager::instance->GoToMainMenu();
  ProfileUpload::SaveOnline();
}

}  // namespace veloria
