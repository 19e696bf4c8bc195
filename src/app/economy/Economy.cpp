/*
 * Gains and payments follow one path: Capped or Left works out the new balance, a setter of
 * Balances stores it, the menu is refreshed, and the source or sink is noted. Gains of coins and
 * tickets first keep the old balance in `coinTemp` or `ticketTemp`, and a later CountedUp grant
 * relies on that value. The methods that decrease a balance don't refuse a price that is too high
 * but stop at zero, so callers must ask the matching CheckCanPay method first.
 */
#include "app/economy/Economy.h"

#include "app/GameManager.h"
#include "app/analytics/GameAnalyticsUtil.h"
#include "app/player/PlayerData.h"
#include "base/Numbers.h"
#include "shop/VipManager.h"
#include "ui/UIManager.h"

namespace veloria {

namespace {

// A balance after a gain. What goes beyond the cap is lost, and the menu marks the balance as full.
int Capped(std::int64_t sum, int cap) { return static_cast<int>(std::min<std::int64_t>(sum, cap)); }

// A balance after a payment; there are no debts.
int Left(int balance, int value) { return static_cast<int>(std::max<std::int64_t>(std::int64_t{balance} - value, 0)); }

// `value` is generic because tickets are noted as the float that came in, while the other amounts
// are whole numbers.
void Note(const char* key, auto value, const char* sourceKey, std::string_view source) {
  PlayerData::Save(key, value);
  PlayerData::Save(sourceKey, source);
}

// A mode that isn't in the record yet counts as 0, so its first game stores 1.
void CountIn(Json& games, const std::string& mode) { games.Set(mode, games.Get(mode, 0) + 1); }

}  // namespace

// With a value of 100 and a bonus of 20, NoBonus gives 100, WithBonus 120 and BonusOnly 20.
// Without a bonus, BonusOnly gives 0. Only the bonus is reported to analytics here, not the value
// itself.
int Economy::WithVipBonus(int value, Vip vip) const {
  const int bonus = vip == Vip::NoBonus ? 0 : VipManager::instance->GetVipCoin(value);
  if (bonus > 0) {
    GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Coin, static_cast<float>(bonus),
                                        "VIP", VipManager::VIP() ? "VIP" : "VIPm");
  }
  return vip == Vip::BonusOnly ? bonus : value + bonus;
}

// A CountedUp grant skips the adding, so `coinTemp` must still hold the balance from before the
// silent grant. Another gain of coins in between would overwrite it.
void Economy::IncreaseCoin(int value, std::string_view resource, Vip vip, Grant grant, Done onDone) {
  UIManager& ui = *UIManager::instance;
  if (grant != Grant::CountedUp) {
    coinTemp = Coin();
    // The sum is made in 64 bits, so that it can't overflow before the cap cuts it: 950 and 100
    // with a cap of 1000 give 1000.
    SetCoin(Capped(std::int64_t{coinTemp} + WithVipBonus(value, vip), GameManager::instance->MaxTotalCoin()));
    ui.CkeckMaxResources();
  }
  // Notes the amount without the VIP bonus. This comes before the return below, so that silent
  // grants are noted as well.
  Note("last_coin_get", value, "coin_resource", resource);
  if (grant == Grant::Silent) return;
  // If the balance hasn't moved, for example because it was at the cap already, there is nothing
  // to count up. `onDone` must still be called, or the steps that wait for it would never follow.
  if (Coin() != coinTemp) {
    ui.StartRoutine(ui.SetCoin(value, std::move(onDone)));
  } else if (onDone) {
    onDone();
  }
  GameManager::instance->MapActivate();
}

// Paying 50 from a balance of 30 leaves 0, but the note still says 50.
void Economy::DecreaseCoin(int value, std::string_view sink) {
  SetCoin(Left(Coin(), value));
  UIManager::instance->CkeckMaxResources();
  UIManager::instance->ShowCoin();
  GameManager::instance->MapActivate();
  Note("last_coin_pay", value, "coin_resource", sink);
}

// Two limits apply: a grant above MaxTicket is refused before anything changes, while a sum above
// MaxTotalTicket is cut. Fractions are dropped from the balance but kept in the note: 2.7 adds 2
// and notes 2.7.
bool Economy::AddTickets(float value, std::string_view resource) {
  const GameManager& game = *GameManager::instance;
  if (value > static_cast<float>(game.MaxTicket())) {
    UIManager::instance->OpenErrorPanel("It's a big Ticket", "مقدار دریافتی بلیت زیاد است");
    return false;
  }
  ticketTemp = Ticket();
  SetTicket(Capped(std::int64_t{ticketTemp} + TruncateToInt(value), game.MaxTotalTicket()));
  UIManager::instance->CkeckMaxResources();
  Note("last_ticket_get", value, "ticket_resource", resource);
  return true;
}

void Economy::IncreaseTicket(float value, std::string_view resource, Grant grant, Done onDone) {
  // A CountedUp grant passes by AddTickets, and so by its limit and its note, because the silent
  // grant before it went through both. `ticketTemp` must still be from that grant.
  if (grant != Grant::CountedUp && !AddTickets(value, resource)) return;
  if (grant == Grant::Silent) return;
  GameManager::instance->MapActivate();
  UIManager& ui = *UIManager::instance;
  ui.StartRoutine(ui.SetTicket(TruncateToInt(value), std::move(onDone)));
}

void Economy::DecreaseTicket(int value, std::string_view sink) {
  SetTicket(Left(Ticket(), value));
  UIManager::instance->CkeckMaxResources();
  UIManager::instance->SetTicket();
  GameManager::instance->MapActivate();
  Note("last_ticket_pay", value, "ticket_resource", sink);
}

// Like AddTickets, refuses a grant that is too big and cuts a sum that is. The new balance is
// shown at once, without counting up, so no old balance is kept.
void Economy::IncreaseTicketDoante(int value, std::string_view source) {
  const GameManager& game = *GameManager::instance;
  UIManager& ui = *UIManager::instance;
  if (value > game.MaxDonateTicket()) {
    return ui.OpenErrorPanel("It's a big Donate's Ticket", "مقدار دریافتی بلیت حامی زیاد است");
  }
  SetTicketDonate(Capped(std::int64_t{TicketDonate()} + value, game.MaxTotalDonateTicket()));
  ui.CkeckMaxResources();
  ui.SetTicketDonate();
  Note("last_donate_ticket_get", value, "donate_ticket_resource", source);
}

void Economy::DecreaseDonateTicket(int value, std::string_view sink) {
  SetTicketDonate(Left(TicketDonate(), value));
  UIManager::instance->CkeckMaxResources();
  UIManager::instance->SetTicketDonate();
  PlayerData::Save("donate_ticket_resource", sink);
}

bool Economy::CountsCups() const { return Level() >= GameManager::instance->Setting("lb_level", 5); }

// Below the level that CountsCups asks for, the cups are dropped, not kept for later.
void Economy::IncreaseCup(int value) {
  if (CountsCups()) SetScoreOnline(ScoreOnline() + value + VipManager::instance->GetVipCup(value));
}

// Adds the cups as they are, with neither the check of the level nor the VIP bonus of IncreaseCup,
// and then saves online.
void Economy::SaveScoreOnlie(int value) {
  SetScoreOnline(ScoreOnline() + value);
  GameManager::instance->SaveOnline();
}

// LoseOnline returns a record of its own, so the changed one must be written back. The total over
// all modes is a separate number and has to be raised along with it.
void Economy::IncreaseGameModeOnlineLose(const std::string& mode) {
  Json losses = LoseOnline();
  CountIn(losses, mode);
  SetLoseOnline(losses);
  SetLoseCount(LoseCount() + 1);
}

void Economy::IncreaseGameModeOfflineLose(const std::string& mode) {
  Json losses = LoseOffline();
  CountIn(losses, mode);
  SetLoseOffline(losses);
  SetLoseCount(LoseCount() + 1);
}

// A price below 1 counts as free and passes even with an empty balance.
bool Economy::CheckCanPayCoinPrice(int price, bool openStore) const {
  if (price < 1 || Coin() >= price) return true;
  UIManager& ui = *UIManager::instance;
  ui.OpenErrorPanel("You don't have enough coin!", "شما سکه کافی ندارید!");
  if (openStore) ui.OpenPopup(ui.notEnoughMoney);
  return false;
}

// With 10 tickets of which 4 are held by a bid, a price of 6 passes and 7 doesn't. If the held
// number is negative, any price from 1 up is refused.
bool Economy::CheckCanPayTicketPrice(int price, bool openStore) const {
  if (price < 1 || (TicketBlock() >= 0 && Ticket() - TicketBlock() >= price)) return true;
  UIManager& ui = *UIManager::instance;
  ui.OpenErrorPanel("You don't have enough ticket!", "شما بلیط کافی ندارید!");
  if (openStore) ui.OpenPopup(ui.notEnoughTickets);
  return false;
}

bool Economy::CheckCanPayDonateTicketPrice(int price) const {
  if (price < 1 || TicketDonate() >= price) return true;
  UIManager::instance->OpenErrorPanel("You don't have enough donate ticket!", "شما بلیط حامی کافی ندارید!");
  return false;
}

}  // namespace veloria
