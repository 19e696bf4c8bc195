/*
 * Reads the player's counters from the preferences and writes them through `PlayerData`. Nothing
 * is cached here, so a getter sees the latest stored value.
 */
#include "player/economy/Balances.h"

#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"

namespace veloria {

int Balances::Read(const char* key, int fallback) { return Preferences::GetInt(key, fallback); }
void Balances::Write(const char* key, int value) { PlayerData::Save(key, value); }

Json Balances::ReadRecord(const char* key) { return Preferences::GetRecord(key); }

void Balances::WriteRecord(const char* key, const Json& record) { PlayerData::Save(key, record.Write()); }

// Goes straight to the preferences, unlike the other setters, because this count belongs to the
// device alone.
void Balances::SetLoseNum(int value) { Preferences::SetInt("losenum", value); }

std::string Balances::CityNameChange() { return Preferences::GetString("city_name_change_data"); }
void Balances::SetCityNameChange(const std::string& counts) { PlayerData::Save("city_name_change_data", counts); }

}  // namespace veloria
