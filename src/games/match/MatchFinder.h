#pragma once

#include <functional>
#include <set>

#include "base/Folded.h"
#include "base/Words.h"
#include "games/match/MatchRoom.h"
#include "games/match/VelorServer.h"
#include "games/online/entry/OnlineGameManager.h"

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
  // If the connection to the match server is lost while the player is looking for a room there, ends the search.
  void OnDisconnected();

 private:
  using Recipe = models::OnlineGameModeData;

  // Finds a room for a duel, for Zeviz Izevad or for Uno: joins a random room of the map, or creates one if there is
  // none.
  void JoinOrCreate(const std::vector<VIPRoom>& rooms);
  // If two players looked for a game at the same moment, each may have created a room and wait there alone. This moves
  // the player from their own room to the older one.
  void JoinOlderRoom(const Recipe& wanted, const std::vector<VIPRoom>& rooms);
  bool CanMeetIn(const VIPRoom& room, const Recipe& wanted) const;
  void Create(const std::string& name, const std::string& password, Json conditions, const Json& preview,
              const Words& refusal);
  // Makes the function that handles the server's answer when the player wants to enter a room. If the server refuses,
  // it calls `refuse` with the reason. It does nothing if the player has stopped looking for a game.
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
