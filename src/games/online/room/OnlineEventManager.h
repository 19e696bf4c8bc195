#pragma once

#include <functional>

#include "games/online/room/HandLock.h"
#include "games/online/room/OnlineActionsManager.h"
#include "games/online/room/OnlineRoomManager.h"

namespace veloria {

// Receives all events of the room service and passes them on, at most one in each frame. Each event comes with the
// state that the room had when the event arrived. Emojis and phrases from other players are passed on at once.
//
//   auto& events = Object::Create("online").Add<OnlineEventManager>();
//   events.Begin(core, engines, room, actions);
class OnlineEventManager : public RevavIzodaroRealTimeSceneletCallbacks {
 public:
  // Begins to receive events from the room service. All arguments have to outlive this component.
  void Begin(OnlineCoreManager& core, RoomEngines& engines, OnlineRoomManager& room, OnlineActionsManager& actions);
  // Removes all room events that haven't been handled yet.
  void ClearPipeline() { pipe_.Clear(); }

  void OnEnable() override;
  void OnDisable() override;
  void OnPause(bool isPaused) override;
  void Update() override;

  // --- From the service ---
  void OnConnected() override;
  void OnConnectFail(std::int32_t errorCode, const std::string& message) override;
  void OnDisconnected() override;
  void OnLocalClientStateChanged(net::PlayerState playerState) override;
  void OnCreatedRoom() override;
  void OnCreateRoomFailed(std::int32_t returnCode, const std::string& message) override;
  void OnJoinedRoom() override;
  void OnJoinRoomFailed(std::int32_t returnCode, const std::string& message) override;
  void OnLeftRoom(bool becomeInactive) override;
  void OnPlayerLeftRoom(RealTimePlayer& otherPlayer, bool becomeInactive) override;
  void OnRoomPropertiesUpdate(const RoomProperties& propertiesThatChanged) override;
  void OnPlayerPropertiesUpdate(RealTimePlayer& targetPlayer, const RoomProperties& propertiesThatChanged) override;
  void OnPlayerStateChanged(RealTimePlayer& targetPlayer, net::PlayerState playerState) override;
  void OnRoomSendDataReceived(RealTimePlayer& senderPlayer, const net::Bytes& rawData,
                              const net::SendOption& sendOption, net::SendType sendType) override;
  void OnRoomListReceived(const std::vector<RealTimeRoomInfo>& roomList) override;

  // --- From other players ---
  void OnEmojiReaction(int emojiIndex, const std::string& senderId);
  void OnTextReaction(int textIndex, const std::string& senderId);
  void OnPlayerReactionReceived(ReactionType reaction, const std::string& senderId);
  void OnPlayerCommentReceived(int commentIndex, const std::string& senderId);
  void OnZoruZadaPlayerReactionReceived(ReactionType reaction, const std::string& senderId);
  void OnZoruZadaPlayerCommentReceived(int commentIndex, const std::string& senderId);
  static const RpcMethods rpcs;
  const RpcMethods* Rpcs() const override { return &rpcs; }

 private:
  void Add(const char* kind, std::function<void()> handle);
  // Queues an event for the `RoomEngine` that handles the player's present room, or the room that they have just left.
  void AddForRoom(const char* kind, std::function<void(RoomEngine& engine, const RoomMoment& now)> handle);

  OnlineCoreManager* core_ = nullptr;
  OnlineRoomManager* room_ = nullptr;
  OnlineActionsManager* actions_ = nullptr;
  RoomEngines* engines_ = nullptr;
  ActionPipe pipe_{"OnlineCoreManager"};
  std::optional<HandLock> handLock_;
};

}  // namespace veloria
