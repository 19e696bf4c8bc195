/*
 * Keeps the local player and the current room in step with the server, and sends the requests that
 * create, join, find and count rooms. A request only checks its preconditions and sends. Its
 * result arrives later in OnPacketReceived, which decodes the packet, updates player_ or room_, or
 * passes the packet to the room, and raises the events. OnConfig has to come first, because
 * messages about joining and leaving are ignored until player_ exists. Since listeners may leave
 * the room during an event, code that calls into the room holds its own shared pointer.
 */
#include "net/realtime/rooms/RevavIzodaroRealTime.h"

#include <thread>

namespace veloria {

namespace {

constexpr const char* name = "RevavIzodaroRealTime";
constexpr std::chrono::milliseconds farewellTime{300};

}  // namespace

// The first call creates the service. The language guarantees that this happens once, even if
// several threads call at the same time.
RevavIzodaroRealTime& RevavIzodaroRealTime::Get() {
  // The service is never destroyed, because components still use it while the program ends.
  static RevavIzodaroRealTime& service = *new RevavIzodaroRealTime;
  return service;
}

// Missing options are accepted and passed on as missing. Given options need a positive limit:
// maxPlayer 4 passes, 0 throws.
void RevavIzodaroRealTime::RequireNew(const char* operation, const std::optional<net::RoomOption>& roomOption) const {
  Require(!roomOption || roomOption->maxPlayer > 0, name, operation, "MaxPlayer cant be zero");
}

// The checks run from top to bottom, and the first that fails is the one reported. Success only
// means that the request was sent, as room_ is set when the server's CreateRoom message arrives.
bool RevavIzodaroRealTime::CreateRoom(const std::string& roomType, const std::optional<net::RoomOption>& roomOption) {
  Require(Connection(), name, "CreateRoom", "You Must Connect Before Create Room");
  Require(!roomType.empty(), name, "CreateRoom", "roomType cant be NullOrEmpty");
  RequireNew("CreateRoom", roomOption);
  Require(!InRoom(), name, "CreateRoom", "You Must Leave Current Room Before Create Another");
  return Connection()->SendOp(Action::CreateRoom, net::CreateRoomRequestPacket{roomType, roomOption});
}

bool RevavIzodaroRealTime::JoinOrCreateRoom(const std::string& roomType, const std::string& roomId,
                                            const std::optional<net::RoomOption>& roomOption) {
  // Unlike in CreateRoom and JoinRoom, an empty type or id is passed on. An answer with the action
  // JoinOrCreateRoom is ignored in OnPacketReceived, so room_ is set only by a CreateRoom or
  // JoinRoom message.
  Require(Connection(), name, "JoinOrCreateRoom", "You Must Connect Before JoinOrCreateRoom");
  RequireNew("JoinOrCreateRoom", roomOption);
  Require(!InRoom(), name, "JoinOrCreateRoom", "You Must Leave Current Room Before JoinOrCreate Another");
  return Connection()->SendOp(Action::JoinOrCreateRoom,
                              net::JoinOrCreateRoomRequestPacket{roomId, roomType, roomOption});
}

bool RevavIzodaroRealTime::JoinRoom(const std::string& roomId, const std::string& roomPassword) {
  Require(Connection(), name, "JoinRoom", "You Must Connect Before JoinRoom");
  Require(!InRoom(), name, "JoinRoom", "You Must Leave Current Room Before Join Another");
  Require(!roomId.empty(), name, "JoinRoom", "roomId cant be NullOrEmpty");
  return Connection()->SendOp(Action::JoinRoom, net::JoinRoomRequestPacket{roomId, roomPassword});
}

bool RevavIzodaroRealTime::FindRooms(const std::string& roomType, const RoomProperties& propertiesToFind,
                                     bool isRequiredProperties) {
  // There is no InRoom() check, so the game can search while it is in a room. The same goes for
  // Count.
  Require(Connection(), name, "FindRooms", "You Must Connect Before FindRooms");
  return Connection()->SendOp(Action::FindRooms,
                              net::FindRoomsRequestPacket{roomType, isRequiredProperties, propertiesToFind});
}

bool RevavIzodaroRealTime::Count(const std::string& roomType, const RoomProperties& propertiesToCount,
                                 bool isRequiredProperties, const std::string& extraData) {
  Require(Connection(), name, "Count", "You Must Connect Before Count");
  return Connection()->SendOp(Action::Counter,
                              net::CounterRequestPacket{roomType, isRequiredProperties, propertiesToCount, extraData});
}

// An action without a case ends in the exception at the bottom. A new kind of message therefore
// needs a case here, even if it is to be ignored.
void RevavIzodaroRealTime::OnPacketReceived(const net::Envelope& envelope) {
  switch (envelope.action) {
    case Action::Mirror:
    case Action::JoinOrCreateRoom:
      return;
    case Action::ConnectWithRemoteConfig:
      return With<net::RemoteConfigPacket>(envelope, [this](const auto& packet) { OnConfig(packet); });
    case Action::RoomData:
      return ToRoom(envelope, &RealTimeRoom::ApplyRoomUpdate);
    case Action::RoomRpc:
      return ToRoom(envelope, &RealTimeRoom::ApplyRpc);
    case Action::CreateRoom:
      return With<net::CreateRoomResponsePacket>(envelope, [this](const auto& packet) {
        // The room is stored before the event, so that listeners already find it as the current
        // one.
        room_ = std::make_shared<RealTimeRoom>(*this, packet);
        callbacks.Raise(&IMatchmakingCallbacks::OnCreatedRoom);
      });
    case Action::JoinRoom:
      return With<net::JoinRoomResponsePacket>(envelope, [this](const auto& packet) { OnJoined(packet); });
    case Action::FindRooms:
      return With<net::FindRoomsResponsePacket>(envelope, [this](const auto& packet) { OnRoomList(packet); });
    case Action::LeaveRoom:
      return With<net::LeaveRoomResponsePacket>(envelope, [this](const auto& packet) { OnLeft(packet); });
    case Action::Counter:
      return With<net::CounterResponsePacket>(envelope, [this](const auto& packet) {
        callbacks.Raise(&IDataCallbacks::OnCounterDataReceived, packet.roomsCount, packet.roomPlayersCount,
                        packet.extraData.value_or(""));
      });
    case Action::RoomSendData:
      return With<net::RoomSendDataResponsePacket>(envelope, [&](const auto& packet) {
        // ToRoom can't be used here, because DataReceived also needs the send type, which is in
        // the envelope and not in the packet. The local shared pointer does the same job as the
        // one in ToRoom.
        if (const auto room = room_) room->DataReceived(packet, envelope.sendType);
      });
    case Action::RoomPropertiesUpdate:
      return ToRoom(envelope, &RealTimeRoom::UpdateRoomProperties);
    case Action::RoomPlayerPropertiesUpdate:
      return ToRoom(envelope, &RealTimeRoom::UpdateRoomPlayerProperties);
    case Action::RoomPropertiesRemove:
      return ToRoom(envelope, &RealTimeRoom::RemoveRoomProperties);
    case Action::RoomPlayerPropertiesRemove:
      return ToRoom(envelope, &RealTimeRoom::RemoveRoomPlayerProperties);
    case Action::RoomDataError:
      return With<net::ErrorPacket>(envelope, [this](const auto& error) {
        Log(net::LogType::Error, name, "OnPacketReceived", error.message.value_or(""));
      });
    case Action::CreateRoomError:
      return With<net::ErrorPacket>(envelope, [this](const auto& error) {
        callbacks.Raise(&IMatchmakingCallbacks::OnCreateRoomFailed, error.code, error.message.value_or(""));
      });
    case Action::JoinRoomError:
      return With<net::ErrorPacket>(envelope, [this](const auto& error) {
        callbacks.Raise(&IMatchmakingCallbacks::OnJoinRoomFailed, error.code, error.message.value_or(""));
      });
    case Action::LeaveRoomError:
    case Action::RoomUpdateError:
      return With<net::ErrorPacket>(envelope, [this](const auto& error) { OnThrownOut(error); });
    default:
      throw Error("The room service knows no action " + std::to_string(static_cast<int>(envelope.action)));
  }
}

// The packet type is deduced from the method: passing &RealTimeRoom::ApplyRpc makes Packet
// net::RpcResponsePacket. Without a current room the message is dropped before it is decoded.
template <typename Packet>
void RevavIzodaroRealTime::ToRoom(const net::Envelope& envelope, void (RealTimeRoom::*apply)(const Packet&)) {
  // Keeps the room object alive during the event, because a listener may leave the room.
  const std::shared_ptr<RealTimeRoom> room = room_;
  if (room) With<Packet>(envelope, [&](const Packet& packet) { (*room.*apply)(packet); });
}

void RevavIzodaroRealTime::OnConfig(const net::RemoteConfigPacket& packet) {
  // When a connection comes back, the existing player object is kept and only its id is set again,
  // so pointers to it stay valid. The id is set before the event because listeners may read it.
  if (!player_) player_ = std::make_shared<RealTimePlayer>(*this);
  player_->id = packet.playerId.value_or("");
  callbacks.Raise(&IConnectionCallbacks::OnConnected);
}

void RevavIzodaroRealTime::OnJoined(const net::JoinRoomResponsePacket& packet) {
  if (!player_ || !packet.joinedPlayer) return;
  // One action covers two cases. If the local id is "a", a message about "a" creates the room from
  // the packet, while one about "b" adds that player to the room that already exists.
  if (packet.joinedPlayer->id == player_->id) {
    room_ = std::make_shared<RealTimeRoom>(*this, packet);
    callbacks.Raise(&IMatchmakingCallbacks::OnJoinedRoom);
  } else if (const auto room = room_) {
    room->JoinPlayer(*packet.joinedPlayer, packet.isOpen);
  }
}

void RevavIzodaroRealTime::OnLeft(const net::LeaveRoomResponsePacket& packet) {
  if (!player_ || !packet.leftPlayer) return;
  // The ids are compared before LeavePlayer, so the answer doesn't depend on what happens to
  // player_ during that call.
  const bool isLocal = packet.leftPlayer->id == player_->id;
  if (const auto room = room_) room->LeavePlayer(*packet.leftPlayer, packet.becomeInactive);
  if (!isLocal) return;
  // If the server removes the player, room_ is still set while listeners run. After the game's own
  // LeaveRoom call the room is already forgotten, but this event is raised all the same.
  callbacks.Raise(&IMatchmakingCallbacks::OnLeftRoom, packet.becomeInactive);
  ForgetRoom();
}

void RevavIzodaroRealTime::OnRoomList(const net::FindRoomsResponsePacket& packet) {
  std::vector<RealTimeRoomInfo> rooms;
  // A missing list counts as an empty one, so listeners get their answer even if nothing was
  // found.
  if (packet.roomInfos) {
    for (const net::RoomInfo& room : *packet.roomInfos) rooms.emplace_back(room);
  }
  callbacks.Raise(&IDataCallbacks::OnRoomListReceived, rooms);
}

void RevavIzodaroRealTime::OnThrownOut(const net::ErrorPacket& error) {
  Log(net::LogType::Error, name, "OnPacketReceived", error.message.value_or(""));
  // Here the room is forgotten before the event, so listeners no longer find it. The value false
  // tells them that no seat is kept.
  ForgetRoom();
  callbacks.Raise(&IMatchmakingCallbacks::OnLeftRoom, false);
}

void RevavIzodaroRealTime::OnPlayerStateChanged(PlayerState state,
                                                const std::optional<net::RoomCacheResponsePacket>& cache,
                                                const std::optional<net::VoiceChannelCacheResponsePacket>&) {
  if (player_) player_->isInactive = state != PlayerState::Connected;
  // The cache refreshes the room only if the ids match. A cache for another room leaves room_
  // unchanged.
  if (cache && room_ && cache->id == room_->id) room_->UpdateRoomData(*cache);
  // The connection is marked as ready before the request below and before the listeners, which may
  // send requests of their own.
  if (state == PlayerState::Connected) Connection()->SetIsReady(true);
  // The server still keeps the player's seat in a room from an earlier run of the game. Marks the player as absent
  // there until the game asks to return to that room.
  if (state == PlayerState::Connected && cache && !room_) {
    Connection()->SendOp(Action::LeaveRoom, net::LeaveRoomRequestPacket{cache->id, true});
  }
  callbacks.Raise(&IConnectionCallbacks::OnLocalClientStateChanged, state);
  // Being connected without a cache while room_ is set means that the server no longer has the
  // player in a room, so the local room goes too. In other states the room is kept, as the
  // connection may return. room_ is read after the event above, so a listener that has just left
  // the room doesn't cause a second OnLeftRoom from here.
  if (state != PlayerState::Connected || cache || !room_) return;
  ForgetRoom();
  callbacks.Raise(&IMatchmakingCallbacks::OnLeftRoom, false);
}

// Must run while the connection still exists, because LeaveRoom throws without one. The calling
// thread is blocked for 300 ms, but only if there was a room and the request was sent.
void RevavIzodaroRealTime::SayFarewell() {
  // Waits a moment before the connection ends. Otherwise the message that the player leaves the room might not be sent
  // any more.
  if (room_ && room_->LeaveRoom(true)) std::this_thread::sleep_for(farewellTime);
}

// Without player_, OnJoined and OnLeft ignore their messages until OnConfig creates a new player.
void RevavIzodaroRealTime::Forget() {
  ForgetRoom();
  player_.reset();
}

}  // namespace veloria
