/*
 * Joins the match server to the rest of online play. The constructor registers the finder and the
 * room with the lobby's objects and ties the server's events to them; from then on Step moves the
 * connection and the room forward and polls the player counts. The connection events end in
 * TellLobby, which publishes the state through static fields of OnlineDoor, where the counts go
 * too. VelorNetConnect and Disconnect are a pair guarded by isConnecting_, so repeating either one
 * leaves the connection alone.
 */
#include "games/match/Matches.h"

#include "engine/World.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "games/maps/MapCatalogue.h"
#include "games/maps/OnlineDoor.h"
#include "player/PlayerData.h"
#include "player/economy/ProfileUpload.h"
#include "services/backend/VelorServices.h"

namespace veloria::matches {

namespace {

// The server is asked how many people play on each map, one map after the other, with this pause in seconds.
constexpr float betweenMaps = 2;
constexpr float betweenRounds = 60;

VelorNetConfig Configure(const OnlineSettings& settings) {
  return {.hostAddress = settings.velorNetServer,
          .port = settings.velorNetPort,
          .bundleId = VelorServices::Setting().IsHomeMarket() ? "com.Tessaro.mirof_cafe" : "com.Tessaro.mirof",
          .appVersion = VelorNetConfig::Shipped().appVersion};
}

}  // namespace

// room_ is built from server_, and finder_ from both, so the class must keep declaring these
// fields in that order.
Matches::Matches(Online& online)
    : online_(online),
      server_(World::Get().queue, Configure(online.core.settings)),
      room_(online.core, server_),
      finder_(online.core, online.games, online.engines, server_, room_) {
  online.games.matches = &finder_;
  online.engines.AddEngine(room_);
  room_.takeFee = online.room.onGameStarted;
  server_.OnLogin = [this] {
    // Saves the player's address for chat messages, so that other players can write to them. It is called a token, but
    // nobody can log in with it.
    if (Preferences::GetString("chat_token").empty()) {
      PlayerData::Save("chat_token", server_.AccountId());
      ProfileUpload::SaveOnline();
    }
    TellLobby();
  };
  server_.OnLowConnection = [this](bool isLow) {
    room_.OnLowConnection(isLow);
    TellLobby();
  };
  server_.OnDisconnect = [this] {
    finder_.OnDisconnected();
    room_.OnDisconnected();
    // VelorServer has already replaced the lost connection by a new one when it raises this event,
    // so connecting again is possible here.
    server_.Connect();
    TellLobby();
  };
}

void Matches::VelorNetConnect() {
  log::Info("VelorNetConnect : " + std::to_string(server_.IsLogin()));
  if (!std::exchange(isConnecting_, true)) {
    patience_ = 2;
    server_.Connect();
  }
  TellLobby();
}

void Matches::Disconnect() {
  if (!std::exchange(isConnecting_, false)) return;
  server_.Close();
  TellLobby();
}

void Matches::Step() {
  server_.Update(Time::DeltaTime(), Time::UnscaledDeltaTime(), Application::IsReachable());
  room_.Step(Time::DeltaTime());
  patience_ -= Time::DeltaTime();
  if (!room_.IsInRoom()) GetOnlinePlayersInMaps(Time::DeltaTime());
}

void Matches::TellLobby() {
  OnlineDoor::hasMatches = room_.IsLinked();
  OnlineDoor::matchesTold.Invoke();
}

void Matches::GetOnlinePlayersInMaps(float seconds) {
  // The time runs only while the player is logged in, because the subtraction is skipped
  // otherwise.
  if (!server_.IsLogin() || (untilCount_ -= seconds) > 0) return;
  const auto& maps = MapCatalogue::onlineGameModeInfo;
  while (nextMap_ < maps.size() && maps[nextMap_]->isRevavIzodaroRoom) ++nextMap_;
  // The last map also sets the short pause, so 2 + 60 = 62 seconds pass between its request and
  // the next round.
  if (nextMap_ >= maps.size()) {
    nextMap_ = 0;
    untilCount_ = betweenRounds;
    return;
  }
  const OnlineGameModeInfo& map = *maps[nextMap_++];
  const bool isNamed = map.vip || IsShedding(map.mapType) || map.mapType == MapType::Duel;
  untilCount_ = betweenMaps;
  server_.CustomOnlineUsers(map.id, isNamed ? MatchStatus::VIP : MatchStatus::Normal, [id = map.id](int count) {
    OnlineDoor::matchCounts[id] = count;
    OnlineDoor::matchesTold.Invoke();
  });
}

}  // namespace veloria::matches
