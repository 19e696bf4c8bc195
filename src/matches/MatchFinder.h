#pragma once

#include <set>

#include "base/Folded.h"
#include "base/Words.h"
#include "matches/MatchRoom.h"
#include "matches/VelorServer.h"
#include "online/entry/OnlineGameManager.h"

namespace veloria::matches {

// Finds or creates a room on the match server for the player. If the server refuses, the player returns to the page
// where they can try again.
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
  // Drops all requests for a room, because no answer comes after the connection has ended.
  void OnDisconnected();

 private:
  using Recipe = models::OnlineGameModeData;

  // Finds a room for duels and Zeviz Izevad: joins a random room of the map, or creates one if there is none.
  void Meet(const std::vector<VIPRoom>& rooms);
  // Moves the player from their own new room to an older one. This is needed if two players looked for a room at the
  // same moment and each created one.
  void GoOver(const Recipe& wanted, const std::vector<VIPRoom>& rooms);
  bool CanMeetIn(const VIPRoom& room, const Recipe& wanted) const;
  void Create(const std::string& name, const std::string& password, Json conditions, const Json& preview,
              const Words& refusal);
  // Makes a handler for the server's answer to a request for a room. It does nothing if the player has stopped looking
  // for a game. `refuse` is told what went wrong.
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
  std::set<std::string> roomNames_;  // the names of all rooms in the server's last list
};

}  // namespace veloria::matches
