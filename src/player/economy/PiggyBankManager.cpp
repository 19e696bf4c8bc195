#include "player/economy/PiggyBankManager.h"

#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/ServerClock.h"
#include "services/settings/Configuration.h"

namespace veloria {

namespace {

constexpr const char* ticketKey = "piggy_bank_ticket";
constexpr const char* boughtKey = "last_buy_piggy_bank";
// The preference with the start of the period in which the tickets in the piggy bank were collected.
constexpr const char* periodKey = "last_piggy_bank_time";

int Share(int reward, int percent) {
  return static_cast<int>(static_cast<float>(percent) / 100 * static_cast<float>(reward));
}

bool Refuse(const char* reason) {
  log::Warning(reason);
  return false;
}

}  // namespace

int PiggyBankManager::CurrentPiggyBankTicket() { return Preferences::GetInt(ticketKey); }

void PiggyBankManager::SetCurrentPiggyBankTicket(int count) {
  PlayerData::Save(ticketKey, std::min(count, MaxPiggyBankTicket()));
  changed.Invoke();
}

int PiggyBankManager::MaxPiggyBankTicket() {
  int most = 0;
  for (const PiggyStepInfo& step : stepInfos) most = std::max(most, step.targetTicket);
  return most;
}

int PiggyBankManager::DonateTicketPercent() { return Configuration::Setting("donate_ticket_percent_v2", 20); }

int PiggyBankManager::CalculatePiggyTicket(int mapReward, int piggyTicketPercent) {
  if (!CanAddPiggyBankTicket || CurrentPiggyBankTicket() >= MaxPiggyBankTicket()) return 0;
  return Share(mapReward, piggyTicketPercent);
}

void PiggyBankManager::AddTicketToBank(int mapReward, int piggyTicketPercent) {
  const int share = CalculatePiggyTicket(mapReward, piggyTicketPercent);
  if (share > 0) SetCurrentPiggyBankTicket(CurrentPiggyBankTicket() + share);
}

void PiggyBankManager::EnablePiggyBank() {
  CanAddPiggyBankTicket = true;
  SetCurrentPiggyBankTicket(CurrentPiggyBankTicket());
}

void PiggyBankManager::DisablePiggyBank() {
  CanAddPiggyBankTicket = false;
  changed.Invoke();
}

bool PiggyBankManager::CanUsePiggyBank() {
  const std::string start = Preferences::GetString("piggy_bank_start_date");
  const std::string end = Preferences::GetString("piggy_bank_end_date");
  // The player can buy the collected tickets only at certain amounts, called steps. If no step is for sale, the piggy
  // bank stays closed, because it would be filled for nothing.
  const bool isSold = std::ranges::any_of(stepInfos, [](const PiggyStepInfo& step) { return step.price > 0; });
  if (start.empty() || end.empty() || !isSold) return false;
  StartTime = ServerClock::Read(start);
  EndTime = ServerClock::Read(end);
  if (StartTime == DateTime() || EndTime == DateTime()) return Refuse("CheckPiggyBank Err: its dates can't be read");
  const DateTime now = ServerClock::Now();
  if (now > EndTime) return Refuse("PiggyBank Time Elapsed,so disable it...");
  if (StartTime > now) return Refuse("PiggyBank Not Started yet,so disable it...");
  const std::string period = Preferences::GetString(periodKey);
  if (!period.empty() && ServerClock::Read(period) != StartTime) {
    log::Info("Setup New PiggyBank");
    SetCurrentPiggyBankTicket(0);
  }
  PlayerData::Save(periodKey, ServerClock::Write(StartTime));
  const std::string bought = Preferences::GetString(boughtKey);
  // A purchase in the far future was noted while the clock was wrong. It would keep the piggy bank closed until then,
  // so it doesn't count.
  constexpr double hour = 3600;
  const DateTime boughtAt = ServerClock::Read(bought);
  if (boughtAt > now.Plus(hour)) {
    PlayerData::Remove(boughtKey);
  } else if (!bought.empty() && StartTime <= boughtAt) {
    return Refuse("PiggyBank Purchased before,so disable it...");
  }
  return true;
}

void PiggyBankManager::BuyDone() {
  const auto note = [] { PlayerData::Save(boughtKey, ServerClock::Write(ServerClock::Now())); };
  note();
  SetCurrentPiggyBankTicket(0);
  DisablePiggyBank();
  ServerClock::Ask([note] {
    note();
    ProfileUpload::SaveOnline();
  });
}

}  // namespace veloria
