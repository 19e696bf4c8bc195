#pragma once

#include <functional>
#include <memory>

#include "engine/Component.h"
#include "net/VNRConnection.h"
#include "realtime/LoadBalancer.h"

namespace veloria {

using net::PlayerState;
using net::RevavIzodaroException;

// What the game's real-time services have in common: each has its own settings and at most one connection, which comes
// back by itself until `Disconnect`. All of it happens on the main thread. The connection ends with the application.
class RealTimeService {
 public:
  // `route` is the service's name at the load balancer.
  RealTimeService(std::string name, std::string route) : name_(std::move(name)), route_(std::move(route)) {}
  RealTimeService(const RealTimeService&) = delete;
  virtual ~RealTimeService();

  RealTimeSettings settings;

  // `onDone` comes when the connection is being made; that the server lets the player in is told by an event.
  void Connect(const std::string& uniquePlayerId, std::function<void()> onDone = {},
               std::function<void(const std::string&)> onError = {});
  // Nothing is heard of the connection after this, but that it has ended. False when saying farewell failed.
  bool Disconnect();

  // Present from the moment in which the server's address is known until `Disconnect`.
  net::VNRConnection* Connection() const { return connection_.get(); }
  bool IsAvailable() const { return connection_ && connection_->IsAvailable(); }
  bool IsConnected() const { return IsAvailable() && CurrentState() == PlayerState::Connected; }
  PlayerState CurrentState() const { return connection_ ? connection_->State() : PlayerState::None; }
  // -1 without a connection.
  std::int16_t Ping() const { return connection_ ? connection_->GetPing() : -1; }
  std::int64_t PacketLost() const { return connection_ ? connection_->GetPacketLost() : -1; }
  // The server's clock as of its last message, or this machine's.
  std::chrono::system_clock::time_point LastServerTime() const;
  void SetIsAppPaused(bool isPaused);

  void GetAddressFromLoadBalancer(bool isTest, std::function<void(const ServerEndpoint&)> onResponse,
                                  std::function<void(const std::string&)> onError);

  // Lines in the services' own form, if the settings let them through.
  void Log(net::LogType type, const char* speaker, const char* operation, const std::string& text) const;
  // Throws RevavIzodaroException, after logging it, unless the condition holds.
  void Require(bool condition, const char* speaker, const char* operation, const std::string& text) const;

 protected:
  using Action = net::OutgoingPacketActions;

  // Every message but refusals to connect.
  virtual void OnPacketReceived(const net::Envelope& envelope) = 0;
  // With Connected comes what the server still holds for the player: his room, or his voice channel.
  virtual void OnPlayerStateChanged(PlayerState state, const std::optional<net::RoomCacheResponsePacket>& room,
                                    const std::optional<net::VoiceChannelCacheResponsePacket>& voice) = 0;
  // The server knows the player by another token from now on; an empty one means that it has forgotten him.
  virtual void OnNewClientToken(const net::Text& clientToken) {}
  virtual void OnConnectFail(std::int32_t errorCode, const std::string& message) = 0;
  virtual void OnDisconnected() = 0;
  // What has to be said to the server before the connection ends.
  virtual void SayFarewell() {}
  // The connection is gone, and with it all that was known of the server.
  virtual void Forget() = 0;

  // Hands the packet of a message to `use`. One that can't be read is logged and dropped.
  template <net::PacketType Packet, typename Use>
  void With(const net::Envelope& envelope, const Use& use) const {
    std::string error = "it is nil";
    const auto packet = net::Decode<Packet>(envelope.payload.value_or(net::Bytes()), &error);
    if (packet) return use(*packet);
    Log(net::LogType::Exception, "PacketsConverterUtil", "Decode",
        "Action " + std::to_string(static_cast<int>(envelope.action)) + ": " + error);
  }

 private:
  // Lives as long as the connection or the question for its server, and ends both with the application.
  class ThreadDispatcher;

  void Open(const std::string& host, std::uint16_t port, net::ConnectionProtocol protocol,
            const std::string& uniquePlayerId, std::function<void()> onDone);
  void End();

  const std::string name_;
  const std::string route_;
  std::unique_ptr<net::VNRConnection> connection_;
  Ref<ThreadDispatcher> dispatcher_;
};

}  // namespace veloria
