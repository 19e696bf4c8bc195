#pragma once

#include <set>

#include "base/Folded.h"
#include "base/Words.h"
#include "matches/MatchRoom.h"
#include "matches/VelorServer.h"
#include "online/entry/OnlineGameManager.h"

namespace veloria::matches {

// Brings the player into a room of the match server. Whoever is refused is back where he can try again.
class MatchFinder final : public RoomFinder {
 public:
  MatchFinder(OnlineCoreManager& core, OnlineGameManager& games, RoomEngines& engines, VelorServer& server,
              MatchRoom& room)
      : core_(core), games_(games), engines_(engines), server_(server), room_(room) {}

  bool IsConnected() const override { return server_.IsLogin(); }
  void FindRandomRoom(models::OnlineGameModeData recipe) override;
  void CreateRoom(models::OnlineGameModeData recipe) override;
  bool HasRoom(const std::string& name) const override { return roomNames_.contains(Folded(name)); }
  void JoinRoom(models::OnlineGameModeData recipe) override;
  bool FindRooms(const std::string& roomClass, const RoomProperties& properties, OnRooms onRooms) override;
  // No answer comes any more.
  void OnDisconnected();

 private:
  using Recipe = models::OnlineGameModeData;

  // Duels and Zeviz Izevad are played in named rooms: joins one of the map at random, or makes one.
  void Meet(const std::vector<VIPRoom>& rooms);
  // Two who looked at the same moment have each made a room: the later one goes over to the earlier.
  void GoOver(const Recipe& wanted, const std::vector<VIPRoom>& rooms);
  bool CanMeetIn(const VIPRoom& room, const Recipe& wanted) const;
  void Create(const std::string& name, const std::string& password, Json conditions, const Json& preview,
              const Words& refusal);
  // What a request leads to, unless he doesn't want to play any more. `refuse` gets what went wrong.
  VelorServer::Done Answer(const char* request, std::function<void(MatchResult)> refuse);
  void Refuse(const Words& why);
  void GiveUpSearch();
  Json Property() const;
  // For a new room, with a place to talk.
  static Json Conditions(const std::string& voiceAddress, int protocol);

  OnlineCoreManager& core_;
  OnlineGameManager& games_;
  RoomEngines& engines_;
  VelorServer& server_;
  MatchRoom& room_;
  std::set<std::string> roomNames_;  // in the last list, on all maps
};

}  // namespace veloria::matches
