/*
 * Limits the coins that a player can earn with adverts. Each event from FreeCoins::watched raises
 * a stored counter; at the configured limit the counter returns to 0 and a pause of one day is
 * stored. The state is kept in Preferences, with the times as text in storedDatePattern, so
 * writing and parsing must use the same pattern.
 */
#include "shop/FreeCoinPause.h"

#include "base/AtStart.h"
#include "engine/platform/Preferences.h"
#include "services/settings/GameSettings.h"
#include "social/gifts/FreeCoins.h"
#include "social/push/NotificationsManager.h"

namespace veloria {

namespace {

constexpr const char* counterKey = "free_coin_counter";
constexpr const char* startKey = "free_coin_start_timer";
constexpr const char* endKey = "free_coin_end_timer";

DateTime StoredTime(const char* key) {
  return DateTime::Parse(Preferences::GetString(key), storedDatePattern).value_or(DateTime());
}

VELORIA_AT_START { FreeCoins::watched.Add(FreeCoinPause::SetFreeCoinCount); }

}  // namespace

int FreeCoinPause::FreeCoinCounter() { return Preferences::GetInt(counterKey); }
DateTime FreeCoinPause::FreeCoinStartTimer() { return StoredTime(startKey); }
DateTime FreeCoinPause::FreeCoinEndTimer() { return StoredTime(endKey); }

void FreeCoinPause::SetFreeCoinCount() {
  Preferences::SetInt(counterKey, FreeCoinCounter() + 1);
  if (FreeCoinCounter() >= GameSettings::AdsLimitCount()) SetFreeCoinTime();
}

void FreeCoinPause::SetFreeCoinTime() {
  constexpr double day = 86400;
  Preferences::SetInt(counterKey, 0);
  Preferences::SetString(startKey, DateTime::Now().Format(storedDatePattern));
  // The end must be stored before CheckFreeCoinTime runs, because that function reads it back from
  // Preferences.
  Preferences::SetString(endKey, DateTime::Now().Plus(day).Format(storedDatePattern));
  CheckFreeCoinTime();
}

void FreeCoinPause::CheckFreeCoinTime() {
  const int left = static_cast<int>(FreeCoinEndTimer().SecondsSince(DateTime::Now()));
  // A pause that is over, or has less than a second left, schedules nothing.
  if (left > 0) NotificationsManager::SetNotification("FreeCoin", left);
}

}  // namespace veloria
