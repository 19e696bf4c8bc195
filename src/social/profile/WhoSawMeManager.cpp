/*
 * Sells access to the list of profile visitors and grants it, whether it was bought or came as a
 * reward. Buy() goes to the checkout, which finds the price and the days through Pack() and gives
 * the purchase by calling SetProfileVisitorEnable; a reward calls the same method with its own
 * number of days. That method makes a trade, which asks the server for the access and, once done,
 * unlocks the visitors on the profile pages. At the start, Init() asks for the remaining days and
 * sets a reminder.
 */
#include "social/profile/WhoSawMeManager.h"

#include "base/AtStart.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/World.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Assets.h"
#include "player/economy/Trades.h"
#include "rewards/KeptRewards.h"
#include "services/backend/Social.h"
#include "services/settings/ShoppingCenter.h"
#include "shop/checkout/Checkout.h"
#include "social/profile/ProfilePeople.h"
#include "social/push/NotificationsManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

// One word ties together the pack in packs.json, the kept reward, the trade and the count of days
// in the pack, so a change has to reach all of them.
constexpr const char* visitorKind = "profile_visitor";

const StartRequest visitors("WhoSawMeManager.Init", [] {
  KeptRewards::Register(visitorKind, [](const std::string& days) { WhoSawMeManager::SetProfileVisitorEnable(days); });
  WhoSawMeManager::Init();
});

const std::string& PackId() {
  static const std::string id = ReadAsset("packs.json")[visitorKind].As<std::string>();
  return id;
}

// Looks only in the first shop, and gives nothing if the shops can't be read, there are none, or
// the pack isn't among its steps.
std::optional<ShoppingCenter::Step> Pack() {
  const auto all = ShoppingCenter::Read();
  if (!all || all->shops.empty()) return {};
  for (const ShoppingCenter::Step& step : all->shops.front().steps) {
    if (step.id == PackId()) return step;
  }
  return {};
}

VELORIA_AT_START {
  Trades::Register(
      visitorKind,
      {.ask =
           [](const Json& grant, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
             Social::ProfileVisitAction("set", grant["days"].As<int>(), onDone, onError, key);
           },
       .done =
           [](const Json&, const std::string&) {
             Tell({.fa = "اشتراک شما فعال شد", .en = "Your subscription is activated"});
             // A profile page that is already there may have been filled while locked, so it is
             // opened here without being filled again.
             for (ProfileVisitors* section : World::Get().All<ProfileVisitors>()) section->UnlockWhoSawMe();
           },
       .refused =
           [](const Json&) {
             Tell({.fa = "ارتباط با سرور برقرار نشد", .en = "Please check your internet connection"});
           },
       .isSold = true});
}

VELORIA_AT_START {
  Checkout::Register(ItemType::ProfileVisitor,
                     {.find = [](const std::string&) -> std::optional<Sale> {
                        const int price = WhoSawMeManager::GetProfileVisitorPrice();
                        // A price above 0 also shows that Pack() has found the pack, which the
                        // check of the currency below relies on.
                        if (price <= 0 || WhoSawMeManager::ProfileVisitorDuration() <= 0) return std::nullopt;
                        const std::string days = std::to_string(WhoSawMeManager::ProfileVisitorDuration());
                        // The price counts in one currency only: a price of 50 in tickets gives 0
                        // coins and 50 tickets.
                        const bool isTickets = Pack()->currency == "ticket";
                        return Sale{
                            .title = {.fa = "بازدیدکنندگان، " + days + " روز", .en = "Visitors for " + days + " days"},
                            .picture = Picture::Named("icons/visitors"),
                            .coins = isTickets ? 0 : price,
                            .tickets = isTickets ? price : 0};
                      },
                      .give = [](const std::string&) { WhoSawMeManager::SetProfileVisitorEnable(); },
                      .trade = visitorKind,
                      .name = "ProfileVisitor"});
}

}  // namespace

void WhoSawMeManager::Init() {
  constexpr int day = 86400;
  Social::ProfileVisitAction(
      "get", 0,
      [](const Post::Respond& reply) {
        log::Guard("WhoSawMeManager Init", [&] {
          const int days = Json::Parse(reply.data).GetChecked("duration", 0);
          // With 3 days left, the reminder is set for 2 * 86400 = 172800 seconds, one day before
          // the end. With 1 day or less, none is set.
          if (days >= 2) NotificationsManager::SetNotification("ProfileVisitor", (days - 1) * day);
        });
      },
      [](const Post::Respond&) { visitors.GotNoAnswer(); });
}

int WhoSawMeManager::GetProfileVisitorPrice() {
  int price = 0;
  log::Guard("The price of profile visitors", [&] {
    if (const auto pack = Pack()) price = pack->Price();
  });
  return price;
}

int WhoSawMeManager::ProfileVisitorDuration() {
  int days = 0;
  log::Guard("The days of profile visitors", [&] {
    if (const auto pack = Pack()) days = pack->Count(visitorKind);
  });
  return days;
}

void WhoSawMeManager::Buy() { Checkout::Buy(PackId(), ItemType::ProfileVisitor); }

void WhoSawMeManager::SetProfileVisitorEnable(const std::string& duration) {
  // The checkout gives no number and gets the days of the pack, while a reward with "7" gets 7
  // days. The record below carries them to the trade's `ask`.
  const int days = duration.empty() ? ProfileVisitorDuration() : ParseNumber<int>(duration);
  Trades::Make(visitorKind, Json::Record{{"days", days}});
}

}  // namespace veloria
