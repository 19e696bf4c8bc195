/*
 * Overlays the defaults from the header with the values in the app configuration, one key after
 * the other. Plain values pass their current value as the fallback, so a missing key changes
 * nothing. Lists go through ReadList, which accepts both a JSON list and a text that contains one.
 */
#include "games/online/core/OnlineSettings.h"

#include "base/Log.h"

namespace veloria {

namespace {

// Reads a list setting, which is stored as a JSON text inside the configuration. If the text can't be read, the setting
// keeps its value.
template <typename Value>
void ReadList(const Json& appData, const char* key, std::vector<Value>& setting) {
  const Json* const found = appData.Find(key);
  if (!found || *found == Json("")) return;
  log::Guard(key, [&] {
    const Json list = found->IsText() ? Json::Parse(found->As<std::string>()) : *found;
    // Entries are collected in a separate list, so that an entry that can't be read leaves the
    // whole old list in place instead of half a new one.
    std::vector<Value> read;
    for (const Json& entry : list.Entries()) read.push_back(entry.As<Value>());
    setting = std::move(read);
  });
}

}  // namespace

OnlineSettings::OnlineSettings(const Json& appData) {
  const auto read = [&](const char* key, auto& setting) { setting = appData.GetOr(key, setting); };
  read("revavizodaro_rejoin_time", playerTtl);
  read("revavizodaro_duel_rejoin_time", duelPlayerTtl);
  read("revavizodaro_room_ttl", roomTtl);
  read("visitor_count", visitorCount);
  read("player_lock_hand", playerLockHand);
  read("turn_time", turnTime);
  read("ludo_turn_time", ludoTurnTime);
  read("ludo_play_time", ludoPlayTime);
  read("online_max_level_ai", onlineMaxLevelAi);
  read("visitor_predict_factor", visitorPredictFactor);
  read("visitor_reaction_delay", visitorReactionDelay);
  read("onlie_users_update_time", countersPause);
  read("velor_network_version", networkVersion);
  read("online_version", onlineVersion);
  read("velornet_ip", velorNetServer);
  read("velornet_port", velorNetPort);
  read("online_min_ai_time", minTimeToSpawnBot);
  // The configuration holds this value in tenths: 8 becomes 0.8. The default is multiplied by 10
  // first, so that a missing key gives it back after the division.
  minCap = appData.GetOr("dealer_min", minCap * 10) / 10;
  read("dealer_max", maxCap);
  // A missing key counts as 1 here, but as 0 for the next setting.
  firstFee = appData.GetOr("first_fee", 1) == 1;
  canAllPlayerDonate = appData.GetOr("global_donate", 0) == 1;
  ReadList(appData, "table_donations", donateAmounts);
  ReadList(appData, "donate_clients", donateClients);
}

}  // namespace veloria
