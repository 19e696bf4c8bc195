/*
 * Applies the rules for gaining, paying and returning the player's currencies, and keeps their
 * cups and their counts of games. Checking and paying are separate steps: the functions that
 * decrease a balance stop at 0 instead of refusing, so callers check first. Listeners learn of
 * gains through `gained`, of payments through `changed` and of failed checks through `refused`.
 * The balances themselves are stored by `Balances`.
 */
#include "player/economy/Economy.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "player/PlayerData.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/Trades.h"
#include "player/economy/VipManager.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/settings/GameSettings.h"

namespace veloria {

namespace {

// The balance after a gain. Whatever exceeds the limit `cap` is lost. If the balance is already above the limit,
// because the limit was lowered, it stays as it is.
int Capped(int balance, int gain, int cap) {
  // The sum is made in 64 bits so that it can't overflow. With a limit of 1000, a balance of 900
  // and a gain of 200 give 1000, while a balance of 1200 stays 1200.
  return static_cast<int>(std::min<std::int64_t>(std::int64_t{balance} + gain, std::max(balance, cap)));
}

// The balance after a payment. It never falls below 0.
int Left(int balance, int value) { return static_cast<int>(std::max<std::int64_t>(std::int64_t{balance} - value, 0)); }

// Gains and payments of a currency share one source key, so it holds the source of whichever came
// last.
void Note(const char* key, auto value, const char* sourceKey, std::string_view source) {
  PlayerData::Save(key, value);
  PlayerData::Save(sourceKey, source);
}

// A negative number of blocked tickets rules out paying with tickets, whatever the balance is.
bool HasTickets(int price) { return Economy::TicketBlock() >= 0 && Economy::FreeTickets() >= price; }

void CountIn(Json& games, const std::string& mode) { games.Set(mode, games.GetOr(mode, 0) + 1); }

}  // namespace

// For a value of 100 with a bonus of 20, the result is 100 with `NoBonus`, 20 with `BonusOnly` and
// 120 otherwise. A bonus is reported to analytics here, so call this just once for each gain.
int Economy::WithVipBonus(int value, Vip vip) {
  const int bonus = vip == Vip::NoBonus ? 0 : VipManager::GetVipCoin(value);
  if (bonus > 0) {
    GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Coin, static_cast<float>(bonus),
                                        "VIP", VipManager::VIP() ? "VIP" : "VIPm");
  }
  return vip == Vip::BonusOnly ? bonus : value + bonus;
}

void Economy::TellGain(const Gain& gain) {
  // Looked up before the call, because a listener may change the list of listeners. If there are
  // none, `onDone` is called here; otherwise it is left to the listeners, who receive it with the
  // gain.
  const bool isShown = !gained.IsEmpty();
  gained.Invoke(gain);
  if (!isShown && gain.onDone) gain.onDone();
}

void Economy::IncreaseCoin(int value, std::string_view resource, Vip vip, Grant grant, Done onDone) {
  const int before = Coin();
  // Coins that are `CountedUp` are already in the balance, so only the note and the announcement
  // remain to be done.
  if (grant != Grant::CountedUp) {
    SetCoin(Capped(Coin(), WithVipBonus(value, vip), GameSettings::MaxTotalCoin()));
  }
  Note("last_coin_get", value, "coin_resource", resource);
  // Passes both the plain value and the real change of the balance. These differ when a bonus is
  // added or the limit cuts the gain: 100 coins with a bonus of 20 are announced as 100 and 120.
  if (grant != Grant::Silent) TellGain({Currency::Coin, value, Coin() - before, std::move(onDone)});
}

void Economy::DecreaseCoin(int value, std::string_view sink) {
  SetCoin(Left(Coin(), value));
  Note("last_coin_pay", value, "coin_resource", sink);
  changed.Invoke(Currency::Coin);
}

void Economy::IncreaseTicket(float value, std::string_view resource, Grant grant, Done onDone) {
  const int before = Ticket();
  if (grant != Grant::CountedUp) {
    // A gain that is too large is refused whole rather than cut down. The balance and the notes
    // stay as they were, and `onDone` isn't called.
    if (value > static_cast<float>(GameSettings::MaxTicket())) {
      return refused.Invoke({Currency::Ticket, {.fa = "مقدار دریافتی بلیت زیاد است", .en = "That's too many tickets"}});
    }
    SetTicket(Capped(Ticket(), TruncateToInt(value), GameSettings::MaxTotalTicket()));
    Note("last_ticket_get", value, "ticket_resource", resource);
  }
  if (grant != Grant::Silent) {
    TellGain({Currency::Ticket, TruncateToInt(value), Ticket() - before, std::move(onDone)});
  }
}

void Economy::DecreaseTicket(int value, std::string_view sink) {
  SetTicket(Left(Ticket(), value));
  Note("last_ticket_pay", value, "ticket_resource", sink);
  changed.Invoke(Currency::Ticket);
}

void Economy::ReturnTickets(int value, std::string_view sink) {
  // Tickets that are returned to the player were theirs before, so the balance may exceed its limit.
  SetTicket(Ticket() + value);
  // Converted because `IncreaseTicket` also stores a float under this key.
  Note("last_ticket_get", static_cast<float>(value), "ticket_resource", sink);
  changed.Invoke(Currency::Ticket);
}

// Undoes a payment, so no limit applies and no gain is announced. All three currencies are
// announced as changed, even those that got 0.
void Economy::GiveBack(int coins, int tickets, int donateTickets) {
  SetCoin(Coin() + coins);
  SetTicket(Ticket() + tickets);
  SetTicketDonate(TicketDonate() + donateTickets);
  for (const Currency currency : {Currency::Coin, Currency::Ticket, Currency::DonateTicket}) changed.Invoke(currency);
}

void Economy::SetTicketBlock(int value) {
  Write("ticket_blocked", value);
  ProfileUpload::SaveOnline();
  // The balance is the same as before, but what the player can spend of it depends on the blocked
  // tickets.
  changed.Invoke(Currency::Ticket);
}

void Economy::IncreaseDonateTicket(int value, std::string_view source) {
  if (value > GameSettings::MaxDonateTicket()) {
    return refused.Invoke(
        {Currency::DonateTicket, {.fa = "مقدار دریافتی بلیت حامی زیاد است", .en = "That's too many donate tickets"}});
  }
  const int before = TicketDonate();
  SetTicketDonate(Capped(before, value, GameSettings::MaxTotalDonateTicket()));
  Note("last_donate_ticket_get", value, "donate_ticket_resource", source);
  TellGain({Currency::DonateTicket, value, TicketDonate() - before, {}});
  changed.Invoke(Currency::DonateTicket);
}

void Economy::DecreaseDonateTicket(int value, std::string_view sink) {
  SetTicketDonate(Left(TicketDonate(), value));
  PlayerData::Save("donate_ticket_resource", sink);
  changed.Invoke(Currency::DonateTicket);
}

void Economy::IncreaseLucky(int value) {
  SetLucky(Lucky() + value);
  TellGain({Currency::Lucky, value, value, {}});
  changed.Invoke(Currency::Lucky);
}

void Economy::DecreaseLucky() {
  SetLucky(std::max(Lucky() - 1, 0));
  GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Lucky, 1, "Ingame", "Lucky");
  changed.Invoke(Currency::Lucky);
}

bool Economy::CountsCups() { return Level() >= GameSettings::Setting("lb_level", 5); }

// Below the level needed for the leaderboard, cups are dropped and not saved up for later.
void Economy::IncreaseCup(int value) {
  if (CountsCups()) SetScoreOnline(ScoreOnline() + value + VipManager::GetVipCup(value));
}

// Adds the value as it is, without the level check and the VIP bonus of `IncreaseCup`, and uploads
// the profile at once.
void Economy::SaveScoreOnline(int value) {
  SetScoreOnline(ScoreOnline() + value);
  ProfileUpload::SaveOnline();
}

void Economy::IncreaseGameModeOnlineLose(const std::string& mode) {
  Json losses = LoseOnline();
  CountIn(losses, mode);
  SetLoseOnline(losses);
  SetLoseCount(LoseCount() + 1);
  gamesCounted.Invoke();
}

void Economy::IncreaseGameModeOfflineLose(const std::string& mode) {
  Json losses = LoseOffline();
  CountIn(losses, mode);
  SetLoseOffline(losses);
  SetLoseCount(LoseCount() + 1);
  gamesCounted.Invoke();
}

// A win also takes one loss off the total, but not off the records by mode: 10 wins and 4 losses
// become 11 and 3. `TakeBackLose` lowers the same total, so calling both for one game takes off
// two.
void Economy::CountWin() {
  SetWinCount(WinCount() + 1);
  SetLoseCount(std::max(LoseCount() - 1, 0));
  gamesCounted.Invoke();
}

void Economy::TakeBackLose(const std::string& mode, bool isOnline) {
  Json losses = isOnline ? LoseOnline() : LoseOffline();
  losses.Set(mode, std::max(losses.GetOr(mode, 0) - 1, 0));
  isOnline ? SetLoseOnline(losses) : SetLoseOffline(losses);
  SetLoseCount(std::max(LoseCount() - 1, 0));
  gamesCounted.Invoke();
}

// If unfinished trades hold more tickets than the player has, the result is 0, so that the player can still get things
// that cost nothing.
int Economy::TicketsAtHand() { return std::max(Ticket() - Trades::HeldTickets(), 0); }

// While tickets are blocked, the auction is given as the reason, even if the caller passed empty
// words.
Words Economy::WhyFewTickets(const Words& few) {
  if (TicketBlock() <= 0) return few;
  return {
      .fa =
          "بخشی از بلیت‌های شما برای مزایده بلوکه شده، بلیت کافی ندارید",
      .en = "Some of your tickets are held for the auction"};
}

bool Economy::CheckCanPayCoinPrice(int price, bool openStore) {
  // Anything below 1 is free and passes without a look at the balance.
  if (price < 1 || Coin() >= price) return true;
  refused.Invoke({Currency::Coin, {.fa = "شما سکهٔ کافی ندارید!", .en = "You don't have enough coins!"}, openStore});
  return false;
}

bool Economy::CheckCanPayTicketPrice(int price, bool openStore) {
  if (price < 1 || HasTickets(price)) return true;
  const Words few{.fa = "شما بلیت کافی ندارید!", .en = "You don't have enough tickets!"};
  refused.Invoke({Currency::Ticket, WhyFewTickets(few), openStore});
  return false;
}

bool Economy::CheckCanPayDonateTicketPrice(int price) {
  if (price < 1 || TicketDonate() >= price) return true;
  refused.Invoke(
      {Currency::DonateTicket, {.fa = "شما بلیت حامی کافی ندارید!", .en = "You don't have enough donate tickets!"}});
  return false;
}

// Answers silently, for callers that only want to know. `CheckCanPay` makes the same test but also
// raises `refused`.
bool Economy::CanPay(int price, bool isInCoins) {
  return price < 1 || (isInCoins ? Coin() >= price : HasTickets(price));
}

bool Economy::CheckCanPay(int price, bool isInCoins) {
  if (CanPay(price, isInCoins)) return true;
  log::Info(isInCoins ? "Not Enough Coin" : "Not Enough Ticket");
  if (isInCoins) {
    refused.Invoke({.currency = Currency::Coin, .opensStore = true});
  } else {
    // The words stay empty unless tickets are blocked, so usually this refusal only asks for the
    // store to be opened.
    refused.Invoke({Currency::Ticket, WhyFewTickets({}), true});
  }
  return false;
}

}  // namespace veloria
