#pragma once

#include <deque>

#include "online/core/OnlineCoreManager.h"
#include "online/room/RoomEngine.h"
#include "online/room/RoomFinder.h"

namespace veloria {

// Brings the player into a room: asks the server for rooms, picks one or makes one, and answers what goes wrong on the
// way. It also hears of the connection itself.
class OnlineActionsManager : public RoomFinder {
 public:
  OnlineActionsManager(OnlineCoreManager& core, RoomEngines& engines) : core_(core), engines_(engines) {}

  bool IsConnected() const override { return core_.service.IsConnected(); }
  // Duels have rules of their own for who meets whom.
  void FindRandomRoom(models::OnlineGameModeData recipe) override;
  // VIP, custom or a voice room, by the recipe's type.
  void CreateRoom(models::OnlineGameModeData recipe) override;
  void JoinRoom(models::OnlineGameModeData recipe) override;
  bool FindRooms(const std::string& roomClass, const RoomProperties& properties, OnRooms onRooms) override;
  // The player waits no longer.
  void CancelWaitForPlay(bool needCoolDown);

  // Opens the lobby, and keeps its counters fresh from now on.
  void ShowAfterLoginUI();
  // Whether the lobby opens as soon as there is a connection.
  bool canOpenOnlineMode = false;

  // --- What the connection tells ---
  void OnConnected();
  void OnConnectFail(int errorCode, const std::string& message);
  void OnDisconnected();
  // At once, before anything new can be asked for: whatever the server was asked gets no answer any more.
  void OnLinkLost();
  void OnLocalPlayerStateChanged(net::PlayerState state);
  void OnCreateRoomFailed(int errorCode, const std::string& message);
  void OnJoinRoomFailed(int errorCode, const std::string& message);
  void OnRoomListReceived(const std::vector<RealTimeRoomInfo>& rooms);

  // Once a frame.
  void Step();

 private:
  // Sends a request about a room. What it throws, or that it isn't sent, is told to the player.
  bool Ask(const char* operation, const std::function<bool()>& request);
  // He gives up all that he wanted before.
  models::OnlineGameModeData& Want(models::OnlineGameModeData recipe);
  void ChooseRoom(const std::vector<RealTimeRoomInfo>& rooms);
  bool CanMeet(const RealTimeRoomInfo& room) const;
  void Create(const char* operation);
  // The player wanted a room when the link was lost: he may choose again.
  void EndLostWish();
  void GetRoomsPlayers();

  OnlineCoreManager& core_;
  RoomEngines& engines_;
  std::deque<OnRooms> questions_;
  int wish_ = 0;  // counts what he has wanted, to know late answers
  std::optional<int> lostWish_;
  bool isOutdated_ = false;  // the server doesn't let this version in
  std::optional<Clock::time_point> nextCounters_;
  std::shared_ptr<char> life_ = std::make_shared<char>();  // answers of the back end may come after it
};

}  // namespace veloria
