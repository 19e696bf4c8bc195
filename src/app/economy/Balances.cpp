/*
 * Keeps each value under a key of its own and holds no copy in memory, so a getter reads the
 * stored value again each time. Writes go through PlayerData::Save, except for the count of lost
 * hands, which goes straight to Preferences. Some setters do more than store: the totals of games
 * refresh the menu, and the block on tickets starts a save online.
 */
#include "app/economy/Balances.h"

#include "app/GameManager.h"
#include "app/player/PlayerData.h"
#include "engine/platform/Preferences.h"
#include "ui/UIManager.h"

namespace veloria {

namespace {

void ShowGames() {
  UIManager::instance->SetWinGamePercentage();
  UIManager::instance->SetProfileData(true);
}

}  // namespace

int Balances::Read(const char* key, int fallback) { return Preferences::GetInt(key, fallback); }
void Balances::Write(const char* key, int value) { PlayerData::Save(key, value); }

// `record` stays empty if parsing throws inside the guard. Text that parses to something else,
// such as a list, is replaced too, so callers can read and set modes without a check.
Json Balances::ReadRecord(const char* key) {
  Json record;
  log::Guard(key, [&] { record = Json::Parse(Preferences::GetString(key, "{}")); });
  return record.IsRecord() ? record : Json::Record();
}

void Balances::WriteRecord(const char* key, const Json& record) { PlayerData::Save(key, record.Write()); }

void Balances::SetTicketBlock(int value) {
  Write("ticket_blocked", value);
  GameManager::instance->SaveOnline();
}

void Balances::SetWinCount(int value) {
  Write("wincount", value);
  ShowGames();
}

void Balances::SetLoseCount(int value) {
  Write("losecount", value);
  ShowGames();
}

void Balances::SetLoseNum(int value) { Preferences::SetInt("losenum", value); }

std::string Balances::CityNameChange() const { return Preferences::GetString("city_name_change_data"); }
void Balances::SetCityNameChange(const std::string& counts) { PlayerData::Save("city_name_change_data", counts); }

}  // namespace veloria
