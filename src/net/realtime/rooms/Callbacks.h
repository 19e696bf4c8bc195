#pragma once

#include <map>
#include <string>
#include <vector>

#include "net/packets/Rooms.h"

// The events of the room service. Each function does nothing unless it is overridden.
namespace veloria {

class RealTimePlayer;
struct RealTimeRoomInfo;

using RoomProperties = std::map<std::string, std::string>;

class IConnectionCallbacks {
 public:
  // Called when the server has accepted the player, and also when a lost connection is back.
  virtual void OnConnected() {}
  virtual void OnConnectFail(std::int32_t errorCode, const std::string& message) {}
  virtual void OnDisconnected() {}
  virtual void OnLocalClientStateChanged(net::PlayerState playerState) {}

 protected:
  ~IConnectionCallbacks() = default;
};

class IMatchmakingCallbacks {
 public:
  virtual void OnCreatedRoom() {}
  virtual void OnCreateRoomFailed(std::int32_t returnCode, const std::string& message) {}
  virtual void OnJoinedRoom() {}
  virtual void OnJoinRoomFailed(std::int32_t returnCode, const std::string& message) {}
  // Called when the local player has left the room. If they are only marked as inactive, their seat is kept.
  virtual void OnLeftRoom(bool becomeInactive) {}

 protected:
  ~IMatchmakingCallbacks() = default;
};

class IRoomCallbacks {
 public:
  virtual void OnPlayerEnteredRoom(RealTimePlayer& newPlayer) {}
  virtual void OnPlayerLeftRoom(RealTimePlayer& otherPlayer, bool becomeInactive) {}
  virtual void OnRoomPropertiesUpdate(const RoomProperties& propertiesThatChanged) {}
  virtual void OnPlayerPropertiesUpdate(RealTimePlayer& targetPlayer, const RoomProperties& propertiesThatChanged) {}
  virtual void OnMasterClientSwitched(RealTimePlayer& newMasterClient) {}
  virtual void OnPlayerStateChanged(RealTimePlayer& targetPlayer, net::PlayerState playerState) {}
  virtual void OnRoomSendDataReceived(RealTimePlayer& senderPlayer, const net::Bytes& rawData,
                                      const net::SendOption& sendOption, net::SendType sendType) {}

 protected:
  ~IRoomCallbacks() = default;
};

class IDataCallbacks {
 public:
  virtual void OnRoomListReceived(const std::vector<RealTimeRoomInfo>& roomList) {}
  virtual void OnCounterDataReceived(int rooms, int players, const std::string& extraData) {}

 protected:
  ~IDataCallbacks() = default;
};

}  // namespace veloria
