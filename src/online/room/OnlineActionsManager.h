#pragma once

#include <deque>

#include "online/core/OnlineCoreManager.h"
#include "online/room/RoomEngine.h"
#include "online/room/RoomFinder.h"

namespace veloria {

// Brings the player into a room: asks the server for rooms, picks one or makes one, and handles what goes wrong on the
// way. It is also told what becomes of the connection itself.
class OnlineActionsManager : public RoomFinder {
 public:
  OnlineActionsManager(OnlineCoreManager& core, RoomEngines& engines) : core_(core), engines_(engines) {}

  bool IsConnected() const override { return core_.service.IsConnected(); }
  // Finds a room for this recipe. Duels have rules of their own for who meets whom.
  void FindRandomRoom(models::OnlineGameModeData recipe) override;
  // Makes a VIP, custom or talk room, by the recipe's type.
  void CreateRoom(models::OnlineGameModeData recipe) override;
  void JoinRoom(models::OnlineGameModeData recipe) override;
  bool FindRooms(const std::string& roomClass, const RoomProperties& properties, OnRooms onRooms) override;
  // Stops waiting for a game, since the player doesn't want one any more.
  void CancelWaitForPlay(bool needCoolDown);

  // Opens the lobby, and from now on keeps its numbers of players up to date.
  void ShowAfterLoginUI();
  // Whether the lobby opens as soon as there is a connection.
  bool canOpenOnlineMode = false;

  // --- What the connection tells ---
  void OnConnected();
  void OnConnectFail(int errorCode, const std::string& message);
  void OnDisconnected();
  // Called as soon as the link is lost: the server answers none of the earlier requests any more.
  void OnLinkLost();
  void OnLocalPlayerStateChanged(net::PlayerState state);
  void OnCreateRoomFailed(int errorCode, const std::string& message);
  void OnJoinRoomFailed(int errorCode, const std::string& message);
  void OnRoomListReceived(const std::vector<RealTimeRoomInfo>& rooms);

  // Called once a frame.
  void Step();

 private:
  // Sends a request about a room. If the request throws, or can't be sent, the player is told.
  bool Ask(const char* operation, const std::function<bool()>& request);
  // Notes the room that the player wants now, and gives up all that they wanted before.
  models::OnlineGameModeData& Want(models::OnlineGameModeData recipe);
  void ChooseRoom(const std::vector<RealTimeRoomInfo>& rooms);
  bool CanMeet(const RealTimeRoomInfo& room) const;
  void Create(const char* operation);
  // Lets the player choose again when the link was lost before they had got a room.
  void EndLostWish();
  void GetRoomsPlayers();

  OnlineCoreManager& core_;
  RoomEngines& engines_;
  std::deque<OnRooms> questions_;
  int wish_ = 0;  // counts the player's wishes, by which late answers are recognised
  std::optional<int> lostWish_;
  bool isOutdated_ = false;  // the server doesn't let this version of the game in
  std::optional<Clock::time_point> nextCounters_;
  // Exists as long as this object, so that late answers of the back end can tell whether it is still there.
  std::shared_ptr<char> life_ = std::make_shared<char>();
};

}  // namespace veloria
