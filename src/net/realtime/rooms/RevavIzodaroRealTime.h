#pragma once

#include "net/realtime/Callbacks.h"
#include "net/realtime/Service.h"
#include "net/realtime/rooms/RealTimeRoom.h"
#include "net/realtime/rooms/RpcUtil.h"

namespace veloria {

// The room service. It finds, creates and joins the rooms in which online games are played, and keeps the player's
// current room. Each function that sends a request returns whether it was sent, and throws RevavIzodaroException if the
// request makes no sense now. The result of the request comes as an event.
class RevavIzodaroRealTime : public RealTimeService {
 public:
  // The only object of this class in the game. Tests create more of them, to play several players.
  static RevavIzodaroRealTime& Get();
  RevavIzodaroRealTime() : RealTimeService("RevavIzodaroRealTime", "realtime") {}

  CallbackTargets<IConnectionCallbacks, IMatchmakingCallbacks, IRoomCallbacks, IDataCallbacks> callbacks;

  const std::shared_ptr<RealTimeRoom>& CurrentRoom() const { return room_; }
  bool InRoom() const { return room_ != nullptr; }
  bool IsDefaultRoom() const { return room_ && room_->type == "DefaultRoom"; }
  const std::shared_ptr<RealTimePlayer>& LocalPlayer() const { return player_; }

  bool CreateRoom(const std::string& roomType, const std::optional<net::RoomOption>& roomOption);
  bool JoinOrCreateRoom(const std::string& roomType, const std::string& roomId,
                        const std::optional<net::RoomOption>& roomOption);
  bool JoinRoom(const std::string& roomId, const std::string& roomPassword = {});
  bool FindRooms(const std::string& roomType, const RoomProperties& propertiesToFind,
                 bool isRequiredProperties = false);
  bool Count(const std::string& roomType, const RoomProperties& propertiesToCount, bool isRequiredProperties = false,
             const std::string& extraData = {});

 private:
  friend class RealTimeRoom;

  void OnPacketReceived(const net::Envelope& envelope) override;
  void OnPlayerStateChanged(PlayerState state, const std::optional<net::RoomCacheResponsePacket>& cache,
                            const std::optional<net::VoiceChannelCacheResponsePacket>&) override;
  void OnConnectFail(std::int32_t errorCode, const std::string& message) override {
    callbacks.Raise(&IConnectionCallbacks::OnConnectFail, errorCode, message);
  }
  void OnDisconnected() override { callbacks.Raise(&IConnectionCallbacks::OnDisconnected); }
  void SayFarewell() override;
  void Forget() override;

  void OnConfig(const net::RemoteConfigPacket& packet);
  void OnJoined(const net::JoinRoomResponsePacket& packet);
  void OnLeft(const net::LeaveRoomResponsePacket& packet);
  void OnRoomList(const net::FindRoomsResponsePacket& packet);
  void OnThrownOut(const net::ErrorPacket& error);
  // Passes a server's packet on to the current room. Without a room the packet is dropped.
  template <typename Packet>
  void ToRoom(const net::Envelope& envelope, void (RealTimeRoom::*apply)(const Packet&));

  void RequireNew(const char* operation, const std::optional<net::RoomOption>& roomOption) const;
  void ForgetRoom() { room_.reset(); }
  void SetLocalPlayer(std::shared_ptr<RealTimePlayer> player) { player_ = std::move(player); }

  std::shared_ptr<RealTimeRoom> room_;
  std::shared_ptr<RealTimePlayer> player_;
};

// The base class of components that listen to the events of rooms.
class RevavIzodaroRealTimeSceneletCallbacks
    : public SceneletCallbacks<RevavIzodaroRealTime, IConnectionCallbacks, IMatchmakingCallbacks, IRoomCallbacks,
                               IDataCallbacks> {
 public:
  // The methods that other players' games may call in this game. A class that has such methods lists them in a static
  // member `rpcs`.
  virtual const RpcMethods* Rpcs() const { return nullptr; }
};

}  // namespace veloria
