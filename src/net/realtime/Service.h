#pragma once

#include <functional>
#include <memory>

#include "engine/Component.h"
#include "net/VNRConnection.h"
#include "net/realtime/LoadBalancer.h"

namespace veloria {

using net::PlayerState;
using net::RevavIzodaroException;

// The common part of the game's real-time services for rooms, chat and voices. Each service has its own settings and at
// most one connection, which is made anew whenever it is lost, until `Disconnect` is called. Everything happens on the
// main thread. The connection ends with the application.
class RealTimeService {
 public:
  // `route` is the name by which the load balancer knows this service.
  RealTimeService(std::string name, std::string route) : name_(std::move(name)), route_(std::move(route)) {}
  RealTimeService(const RealTimeService&) = delete;
  virtual ~RealTimeService();

  RealTimeSettings settings;

  // Connects the player with the server. `onDone` is called as soon as the connection is being made. A later event
  // tells that the server has accepted the player.
  void Connect(const std::string& uniquePlayerId, std::function<void()> onDone = {},
               std::function<void(const std::string&)> onError = {});
  // Ends the connection to the server. Afterwards only the event for the end of the connection is raised. Gives false
  // if the server couldn't be told.
  bool Disconnect();

  // The connection to the server. It is null until the server's address is known, and again after `Disconnect`.
  net::VNRConnection* Connection() const { return connection_.get(); }
  bool IsAvailable() const { return connection_ && connection_->IsAvailable(); }
  bool IsConnected() const { return IsAvailable() && CurrentState() == PlayerState::Connected; }
  PlayerState CurrentState() const { return connection_ ? connection_->State() : PlayerState::None; }
  // The time that the server takes to answer, in milliseconds, or -1 without a connection.
  std::int16_t Ping() const { return connection_ ? connection_->GetPing() : -1; }
  std::int64_t PacketLost() const { return connection_ ? connection_->GetPacketLost() : -1; }
  // The server's time, as told by its last message. Without such a message, this machine's time.
  std::chrono::system_clock::time_point LastServerTime() const;
  void SetIsAppPaused(bool isPaused);

  void GetAddressFromLoadBalancer(bool isTest, std::function<void(const ServerEndpoint&)> onResponse,
                                  std::function<void(const std::string&)> onError);

  // Writes a line into the log in the services' own form, if the settings allow it.
  void Log(net::LogType type, const char* speaker, const char* operation, const std::string& text) const;
  // If the condition is false, logs this text and throws RevavIzodaroException with it.
  void Require(bool condition, const char* speaker, const char* operation, const std::string& text) const;

 protected:
  using Action = net::OutgoingPacketActions;

  // Called with every message of the server, except when it has refused to connect the player.
  virtual void OnPacketReceived(const net::Envelope& envelope) = 0;
  // Called when the state of the connection has changed. If the new state is Connected, also tells the room and the
  // voice channel in which the server has kept a seat for the player.
  virtual void OnPlayerStateChanged(PlayerState state, const std::optional<net::RoomCacheResponsePacket>& room,
                                    const std::optional<net::VoiceChannelCacheResponsePacket>& voice) = 0;
  // Called when the server has given the player another token. An empty token means that the server has forgotten the
  // player.
  virtual void OnNewClientToken(const net::Text& clientToken) {}
  virtual void OnConnectFail(std::int32_t errorCode, const std::string& message) = 0;
  virtual void OnDisconnected() = 0;
  // Called just before the connection ends, to send the server a last message, such as a farewell.
  virtual void SayFarewell() {}
  // Called when the connection has ended. Removes all data that came from the server.
  virtual void Forget() = 0;

  // Decodes the packet in a server's message and calls `use` with it. A packet that can't be read is logged and
  // dropped.
  template <net::PacketType Packet, typename Use>
  void With(const net::Envelope& envelope, const Use& use) const {
    std::string error = "it is nil";
    const auto packet = net::Decode<Packet>(envelope.payload.value_or(net::Bytes()), &error);
    if (packet) return use(*packet);
    Log(net::LogType::Exception, "PacketsConverterUtil", "Decode",
        "Action " + std::to_string(static_cast<int>(envelope.action)) + ": " + error);
  }

 private:
  // A component that exists while the service is connected, or asks the load balancer for an address. When the
  // application ends, it ends the connection and the request.
  class ThreadDispatcher;

  void Open(const std::string& host, std::uint16_t port, net::ConnectionProtocol protocol,
            const std::string& uniquePlayerId, std::function<void()> onDone);
  void End();
  // Asks the other machine for the key that ENet and KCP connections need, and then connects.
  void AskForKey();

  const std::string name_;
  const std::string route_;
  std::unique_ptr<net::VNRConnection> connection_;
  Ref<ThreadDispatcher> dispatcher_;
};

}  // namespace veloria
