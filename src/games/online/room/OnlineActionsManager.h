#pragma once

#include <deque>
#include <functional>

#include "games/online/core/OnlineCoreManager.h"
#include "games/online/room/RoomEngine.h"
#include "games/online/room/RoomFinder.h"

namespace veloria {

// Brings the player into a room: asks the server for rooms, joins or creates one, and handles failures on the way. It
// also handles changes of the connection itself.
class OnlineActionsManager : public RoomFinder {
 public:
  OnlineActionsManager(OnlineCoreManager& core, RoomEngines& engines) : core_(core), engines_(engines) {}

  bool IsConnected() const override { return core_.service.IsConnected(); }
  // Finds a room on the game map that the player has chosen. For duels, special rules decide who can play against whom.
  void FindRandomRoom(models::OnlineGameModeData recipe) override;
  // Creates a VIP, custom or talk room, depending on the room type in `recipe`.
  void CreateRoom(models::OnlineGameModeData recipe) override;
  void JoinRoom(models::OnlineGameModeData recipe) override;
  bool FindRooms(const std::string& roomClass, const RoomProperties& properties, OnRooms onRooms) override;
  // Stops searching for a game, because the player has cancelled.
  void CancelWaitForPlay(bool needCoolDown);

  // Opens the lobby, and from then on keeps the number of players on each map up to date.
  void ShowAfterLoginUI();
  // Whether the lobby opens as soon as there is a connection.
  bool canOpenOnlineMode = false;

  // --- What the connection tells ---
  void OnConnected();
  void OnConnectFail(int errorCode, const std::string& message);
  void OnDisconnected();
  // Called as soon as the connection is lost. Forgets all unanswered requests, because the server won't answer them any
  // more.
  void OnLinkLost();
  void OnLocalPlayerStateChanged(net::PlayerState state);
  void OnCreateRoomFailed(int errorCode, const std::string& message);
  void OnJoinRoomFailed(int errorCode, const std::string& message);
  void OnRoomListReceived(const std::vector<RealTimeRoomInfo>& rooms);

  // Shows the player's ping, and from time to time how many people play on each map. Called in every frame.
  void Step();

 private:
  // Runs a function that sends a request about a room. If it throws an exception or can't send the request, the player
  // sees an error message.
  bool Ask(const char* operation, const std::function<bool()>& request);
  // Stores which room the player wants now, and cancels their earlier requests.
  models::OnlineGameModeData& ReplaceRequest(models::OnlineGameModeData recipe);
  void ChooseRoom(const std::vector<RealTimeRoomInfo>& rooms);
  bool CanMeet(const RealTimeRoomInfo& room) const;
  void Create(const char* operation);
  // If the connection was lost while the player was looking for a room, ends the search and tells them.
  void EndLostWish();
  void GetRoomsPlayers();

  OnlineCoreManager& core_;
  RoomEngines& engines_;
  std::deque<OnRooms> questions_;
  int wish_ = 0;  // the number of the player's last request for a room; answers to earlier requests are ignored
  std::optional<int> lostWish_;
  bool isOutdated_ = false;   // whether the server has refused to connect because this version of the game is too old
  bool hasHostLeft_ = false;  // whether the server ends the connection because its host has ended the evening
  std::optional<Clock::time_point> nextCounters_;
  // A token that lives as long as this object, so that late answers of the back end can tell whether the object still
  // exists.
  std::shared_ptr<char> life_ = std::make_shared<char>();
};

}  // namespace veloria
