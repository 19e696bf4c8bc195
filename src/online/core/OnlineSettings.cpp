#include "online/core/OnlineSettings.h"

#include <sstream>

namespace veloria {

namespace {

std::vector<std::string> Split(const std::string& text, char separator) {
  std::vector<std::string> parts;
  std::istringstream in(text);
  for (std::string part; std::getline(in, part, separator);) parts.push_back(part);
  return parts;
}

std::vector<std::string> ReadTexts(const Json& list) {
  std::vector<std::string> texts;
  for (const Json& text : list.IsText() ? Json::Parse(list.As<std::string>()).Entries() : list.Entries()) {
    texts.push_back(text.As<std::string>());
  }
  return texts;
}

}  // namespace

OnlineSettings::OnlineSettings(const Json& appData) {
  const auto read = [&](const char* key, auto& setting) {
    try {
      setting = appData.Get(key, setting);
    } catch (const std::exception&) {
      // The default holds.
    }
  };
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
  read("uno_version", unoVersion);
  read("nut_move_delay", moveNutDelay);
  const auto readFlag = [&](const char* key, bool& flag) {
    int number = flag;
    read(key, number);
    flag = number == 1;
  };
  readFlag("global_donate", canAllPlayerDonate);
  readFlag("team_up", teamUp);
  readFlag("team_up_custome", teamUpCustome);
  std::string markets;
  read("opponent_bot_markets", markets);
  opponentBotMarkets = Split(markets, '-');
  try {
    if (const Json* const clients = appData.Find("donate_clients")) donateClients = ReadTexts(*clients);
  } catch (const std::exception&) {
    // Nobody, then.
  }
}

}  // namespace veloria
