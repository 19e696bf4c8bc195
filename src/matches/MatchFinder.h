#pragma once

#include <set>

#include "base/Folded.h"
#include "base/Words.h"
#include "matches/MatchRoom.h"
#include "matches/VelorServer.h"
#include "online/entry/OnlineGameManager.h"

namespace veloria::matches {

// Brings the player into a room of the match server. A player who is refused is led back to where they can try again.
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
  // Gives up all requests, since no answer comes after the connection has ended.
  void OnDisconnected();

 private:
  using Recipe = models::OnlineGameModeData;

  // Finds a room for duels and Zeviz Izevad, which are played in named rooms: joins a random one of the map, or makes
  // one.
  void Meet(const std::vector<VIPRoom>& rooms);
  // Leads the player to an earlier room, when two players who looked at the same moment have each made one.
  void GoOver(const Recipe& wanted, const std::vector<VIPRoom>& rooms);
  bool CanMeetIn(const VIPRoom& room, const Recipe& wanted) const;
  void Create(const std::string& name, const std::string& password, Json conditions, const Json& preview,
              const Words& refusal);
  // A handler for the answer to a request, which does nothing when the player doesn't want to play any more. `refuse`
  // is told what went wrong.
  VelorServer::Done Answer(const char* request, std::function<void(MatchResult)> refuse);
  void Refuse(const Words& why);
  void GiveUpSearch();
  Json Property() const;
  // Makes the settings for a new room, which include the address of its voice server.
  static Json Conditions(const std::string& voiceAddress, int protocol);

  OnlineCoreManager& core_;
  OnlineGameManager& games_;
  RoomEngines& engines_;
  VelorServer& server_;
  MatchRoom& room_;
  std::set<std::string> roomNames_;  // the names in the last list, on all maps
};

}  // namespace veloria::matches
