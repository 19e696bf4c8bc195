/*
 * Fills the settings of online play from the app configuration, key by key, over the defaults that
 * the members already hold.
 */
#include "online/core/OnlineSettings.h"

#include "base/Log.h"

namespace veloria {

OnlineSettings::OnlineSettings(const Json& appData) {
  // The member's present value serves as the fallback and also fixes the type to read, so a
  // setting must have its default before this runs.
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
  read("velor_network_version", networkVersion);
  read("online_version", onlineVersion);
  if (const Json* const amounts = appData.Find("table_donations")) {
    // A configured list replaces the default amounts instead of adding to them.
    donateAmounts.clear();
    for (const Json& amount : amounts->Entries()) donateAmounts.push_back(amount.As<int>());
  }
  canAllPlayerDonate = appData.GetOr("global_donate", 0) == 1;
  const std::string clients = appData.GetOr("donate_clients", std::string());
  if (clients.empty()) return;
  // The ids are JSON text inside a string. They are gathered in a local list first, so an entry
  // that fails halfway leaves `donateClients` unchanged.
  log::Guard("donate_clients", [&] {
    std::vector<std::string> names;
    for (const Json& name : Json::Parse(clients).Entries()) names.push_back(name.As<std::string>());
    donateClients = std::move(names);
  });
}

}  // namespace veloria
