/*
 * Takes a purchase from the question to the delivery. Sell does the central work: it looks the
 * sale up, asks the player, looks it up again, takes the payment and calls `give`, and puts the
 * balances back if that fails. Buy uses it for packs, with the Kind registered for their item
 * type, and delivers them through ShopGiveItems. A Kind must be registered before Buy needs it,
 * because the lookup throws for an unknown type.
 */
#include "shop/checkout/Checkout.h"

#include <map>
#include <set>

#include "base/AtStart.h"
#include "base/DateTime.h"
#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "games/progression/AchievementManager.h"
#include "player/PlayerData.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/Trades.h"
#include "services/analytics/AppMetricaManager.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/settings/GameSettings.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

using Currency = GameAnalyticsCurrencyType;

std::map<ItemType, Checkout::Kind>& Kinds() {
  // Created at the first call, so that code in other files can register its kinds at the start of
  // the program in whatever order it runs. Later entries don't move earlier ones, so references to
  // a Kind stay valid.
  static std::map<ItemType, Checkout::Kind> kinds;
  return kinds;
}

// Sell calls this before and after the question, because the player's balance may change while the
// question is open.
std::optional<Sale> FindPossible(const std::function<std::optional<Sale>()>& find) {
  std::optional<Sale> sale = find();
  if (sale && (!Checkout::CheckCanPay(sale->coins, sale->tickets) || !Checkout::CheckBalanceLimits(*sale))) {
    sale.reset();
  }
  return sale;
}

// Whether the player can buy another pack of this kind. If the server hasn't delivered the last one yet, tells them to
// wait.
bool CheckNoneOnItsWay(const Checkout::Kind& kind) {
  // A kind without a trade name has no delivery to wait for.
  if (kind.trade.empty() || Trades::CountOpen(kind.trade) == 0) return true;
  Tell({.fa = "آنچه گرفته‌اید هنوز در راه است. کمی صبر کنید.",
        .en = "What you got before is still on its way. Please wait a little."});
  return false;
}

// Tells the player that a purchase will arrive later if the server doesn't answer soon.
void TellIfLate(const std::string& trade) {
  static std::set<std::string> awaited;
  // The listener is added once, at the first call, and serves the purchases after it, too.
  [[maybe_unused]] static const int listener = Trades::answered.Add([](const std::string& kind, Trades::State state) {
    // The first report about an awaited trade removes it from the set, whatever its state, so that
    // the message appears at most once for a purchase. Trades that nobody awaits are ignored.
    if (awaited.erase(kind) == 0 || state != Trades::State::Open) return;
    Tell({.fa = "ارتباط ضعیف است. خرید شما به‌زودی می‌رسد.",
          .en = "The connection is weak. What you bought will arrive soon."});
  });
  awaited.insert(trade);
}

VELORIA_AT_START {
  Trades::returned.Add([] {
    Tell({.fa = "خرید انجام نشد و هزینه‌اش برگشت",
          .en = "The purchase failed, and what it cost is back"});
  });
}

}  // namespace

bool Checkout::CheckCanPay(int coins, int tickets) {
  // The second argument tells coins from tickets. If the coins don't suffice, the tickets aren't
  // checked.
  return Economy::CheckCanPay(coins, true) && Economy::CheckCanPay(tickets, false);
}

bool Checkout::CheckBalanceLimits(const Sale& sale) {
  struct Gain {
    int count;
    int most;  // the most coins or tickets that one purchase may bring
    std::int64_t balance;
    int cap;
    Words refusal;
  };
  // The price is taken off first, because paying makes room. With 9800 tickets, a cap of 10000, a
  // price of 500 and a gain of 600, the result is 9900, which fits. The sums use 64 bits so that
  // they can't overflow.
  const auto after = [](int balance, int price) { return std::int64_t{balance} - price; };
  for (const Gain& gain :
       {Gain{sale.bringsCoins,
             GameSettings::MaxTotalCoin(),
             after(Economy::Coin(), sale.coins),
             GameSettings::MaxTotalCoin(),
             {.fa = "جای این همه سکه را ندارید", .en = "You can't hold so many coins"}},
        Gain{sale.bringsTickets,
             GameSettings::MaxTicket(),
             after(Economy::Ticket(), sale.tickets),
             GameSettings::MaxTotalTicket(),
             {.fa = "جای این همه بلیت را ندارید", .en = "You can't hold so many tickets"}},
        Gain{sale.bringsDonateTickets,
             GameSettings::MaxDonateTicket(),
             Economy::TicketDonate(),
             GameSettings::MaxTotalDonateTicket(),
             {.fa = "جای این همه بلیت حامی را ندارید", .en = "You can't hold so many donate tickets"}}}) {
    // A purchase that brings none of a currency passes, even if the balance is already above the
    // cap.
    if (gain.count == 0 || (gain.count <= gain.most && gain.balance + gain.count <= gain.cap)) continue;
    Tell(gain.refusal);
    return false;
  }
  return true;
}

// Doesn't check the balance; the caller must have done so. A price of 0 causes neither a deduction
// nor an analytics event.
void Checkout::Pay(int coins, int tickets, const std::string& sink) {
  if (coins > 0) {
    Economy::DecreaseCoin(coins, sink);
    GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, Currency::Coin, static_cast<float>(coins), "Ingame", sink);
  }
  if (tickets > 0) {
    Economy::DecreaseTicket(tickets, sink);
    GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, Currency::Ticket, static_cast<float>(tickets), "Ingame", sink);
  }
}

void Checkout::SaveLastTicketGet(int value) {
  constexpr const char* key = "buyed_Ticket_count";
  constexpr std::size_t most = 5;
  Json::List grants;
  Preferences::ForEach(key, [&](const Json& grant) { grants.push_back(grant); });
  grants.push_back(Json::List{std::to_string(value), DateTime::Now().Format(storedDatePattern)});
  // Each call adds one entry, so removing the oldest one is enough: the sixth grant pushes out the
  // first.
  if (grants.size() > most) grants.erase(grants.begin());
  PlayerData::Save(key, Json(std::move(grants)).Write());
}

void Checkout::Sell(std::function<std::optional<Sale>()> find, std::function<bool()> give) {
  const std::optional<Sale> asked = FindPossible(find);
  if (!asked) return;
  const Goods goods{asked->title, asked->picture, {asked->coins, asked->tickets}};
  // The lambda holds copies of `find`, `give` and the sale, because Sell has returned by the time
  // the player answers.
  PopupManager::AskToBuy(goods, asked->question, [=] {
    const std::optional<Sale> sale = FindPossible(find);
    if (!sale) return;
    // If the price has changed while the player was being asked, they are asked again with the new price.
    if (sale->coins != asked->coins || sale->tickets != asked->tickets) return Sell(find, give);
    const Preferences::Hold hold;
    // The balances are noted before the payment, for the case that `give` fails.
    const int coins = Economy::Coin();
    const int tickets = Economy::Ticket();
    Pay(sale->coins, sale->tickets, sale->sink);
    // Starts as false, so that an exception in `give` counts as a failure, too.
    bool isGiven = false;
    log::Guard("Checkout", [&] { isGiven = give(); });
    if (isGiven) return PopupManager::ShowBought(sale->isWorn);
    // Sets the old balances instead of adding the price, so that coins or tickets which `give` had
    // already added are taken back as well. The events make the displays follow.
    Economy::SetCoin(coins);
    Economy::SetTicket(tickets);
    Economy::changed.Invoke(Economy::Currency::Coin);
    Economy::changed.Invoke(Economy::Currency::Ticket);
  });
}

// If a type is registered twice, the first Kind stays, because `emplace` doesn't replace an entry.
void Checkout::Register(ItemType itemType, Kind kind) { Kinds().emplace(itemType, std::move(kind)); }

void Checkout::Buy(const std::string& id, ItemType itemType, std::function<void()> onBought) {
  const Kind& kind = Kinds().at(itemType);
  const auto find = [&kind, id] {
    std::optional<Sale> sale = kind.find(id);
    if (!sale) Tell({.fa = "این بسته فروشی نیست", .en = "This pack is not for sale"});
    // `mayHave` is optional; a kind without it sets no condition of its own.
    if (sale && ((kind.mayHave && !kind.mayHave(id)) || !CheckNoneOnItsWay(kind))) sale.reset();
    // Without a sink of its own, the payment is recorded under the pack's id.
    if (sale && sale->sink.empty()) sale->sink = id;
    return sale;
  };
  Sell(find, [=] {
    const std::optional<Sale> sale = kind.find(id);  // costs what the player has paid a moment ago
    const bool isGiven = ShopGiveItems(id, itemType);
    if (isGiven && !kind.trade.empty()) {
      Trades::NotePrice(kind.trade, sale->coins, sale->tickets);
      TellIfLate(kind.trade);
    }
    if (isGiven && onBought) onBought();
    return isGiven;
  });
}

// Delivers a pack without taking a payment. Exceptions end here and become false, which makes Sell
// put the balances back.
bool Checkout::ShopGiveItems(const std::string& id, ItemType itemType) {
  UIManager::instance->ShowLoading(false);
  AppMetricaManager::ReportEvent("PurchaseSuccess", id);
  const Preferences::Hold hold;
  try {
    const Kind& kind = Kinds().at(itemType);
    // A pack that can't be found is reported to analytics, and nothing is given.
    if (!kind.find(id)) {
      GameAnalyticsUtil::NewErrorEvent(ErrorSeverity::Critical,
                                       "ShopGiveItems => ItemType." + kind.name + " => Id = " + id);
      return false;
    }
    kind.give(id);
    if (Preferences::GetInt("purchase_count") == 0) AppMetricaManager::ReportEvent("FirstPurchase");
    AchievementManager::CheckAchievement("Purchase");
    ProfileUpload::SaveOnline();
    return true;
  } catch (const std::exception& error) {
    log::Error(std::string("ShopGiveItems Error: ") + error.what());
    return false;
  }
}

}  // namespace veloria
