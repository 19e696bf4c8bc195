#pragma once

#include <atomic>
#include <functional>
#include <mutex>

#include "base/MainThreadQueue.h"
#include "base/OutsideWork.h"
#include "base/SharedTime.h"
#include "net/Connection.h"
#include "net/PingUtil.h"
#include "net/Requests.h"

namespace veloria::net {

class RevavIzodaroException : public Error {
 public:
  using Error::Error;
};

// A connection to a real-time game server. It connects, does the handshake, sends pings, and reconnects whenever the
// link is lost, until it is disposed of. The meaning of the messages is left to the connection's owner.  A connection
// must be created, used and destroyed on the thread of the queue that it was given. All events come on that thread, one
// at a time. `SendOp` and the getters may be called on any thread.
class VNRConnection final : ConnectionOwner {
 public:
  // Prepares a connection. Throws RevavIzodaroException if the token or the address is missing, and Error for an
  // unknown protocol.
  VNRConnection(MainThreadQueue& queue, std::string appToken, std::int32_t appVersion, std::string ip,
                std::uint16_t port, bool isEncrypted, ConnectionProtocol connectionProtocol, LogType logType,
                std::string authorityFile = {});
  ~VNRConnection();

  // Called when the state of the connection has changed. With the state Connected come the room and the voice channel
  // in which the server still keeps a place for this player.
  std::function<void(PlayerState, const std::optional<RoomCacheResponsePacket>&,
                     const std::optional<VoiceChannelCacheResponsePacket>&)>
      onPlayerStateChanged;
  // Called with each message from the server except pings, but only after the owner has called `SetIsReady`. If the
  // server refuses the connection, that message is always passed on.
  std::function<void(const Envelope&)> onPacketReceived;
  std::function<void(const Text&)> onNewClientTokenReceived;
  std::function<void(const LogData&)> onLogReceived;

  // Connects to the server, unless that has already begun. `onBegun` is called when the attempt has started.
  void Init(std::function<void()> onBegun = {});

  // The owner calls this when it is told that the connection is made and it is ready for messages. Only then does it
  // receive any. After a lost connection it must call this again.
  void SetIsReady(bool isReady);

  // Sends a request to the server. Returns true if it was accepted for sending. Returns false and logs the mistake if
  // the packet has the wrong type for the action.
  bool SendOp(OutgoingPacketActions packetAction, const OpRequest& opRequest, SendType sendType = SendType::Reliable,
              bool isInternal = false);

  // Sets the key that ENet and KCP connections to another machine need, from the next attempt to connect on.
  void SetKey(std::shared_ptr<DatagramKey> key);

  // Ends the connection for good. After that no more functions of the owner are called.
  void Dispose();

  bool IsAvailable() const { return connection_.IsConnected(); }
  // The time that the server takes to answer, in milliseconds, or -1 while it has given no answer.
  std::int16_t GetPing() const { return pingUtil_.GetLastPing(); }
  std::int64_t GetPacketLost() const { return connection_.GetPacketLost(); }
  // The server's time, as told by its last message. Before the first message, the time of this device.
  std::chrono::system_clock::time_point LastServerTime() const;
  static std::string Version() { return "4.0.1"; }

  PlayerState State() const { return shownState_; }
  // The id of the player. The connection's owner sets it before the first `Init`. After that the server decides on it.
  std::string PlayerId() const;
  void SetPlayerId(std::string playerId);
  // The token by which the server recognizes the player. It is used until the server has sent a new one.
  void SetSignInToken(std::string token);
  // While the application is paused, no pings are sent.
  void SetIsAppPaused(bool isPaused) { isAppPaused_ = isPaused; }

 private:
  void OnConnectionOpened() override;
  void OnPacketReceived(Envelope envelope) override;
  void OnConnectionError(const std::string& error) override;

  void Connect();
  void Reconnect();
  bool ApplyConfig(const std::optional<RemoteConfigPacket>& config);
  void CheckClientToken(const Text& token);
  void OnPing(const std::optional<MirrorPacket>& echo);
  void OnRequestPing();
  void OnLog(LogData record);
  void RaiseState(PlayerState state, std::optional<RoomCacheResponsePacket> room = {},
                  std::optional<VoiceChannelCacheResponsePacket> voice = {});
  void Raise(std::function<void()> event);

  const SharedTime::Guest guest_;
  MainThreadQueue& queue_;
  MainThreadQueue::Link events_;
  const std::string appToken_;
  const std::int32_t appVersion_;
  const LogType logType_;
  const LogUtil logUtil_;

  std::atomic<bool> isDisposed_ = false;
  std::atomic<bool> isAppPaused_ = false;
  std::atomic<std::int64_t> lastServerTime_ = 0;
  std::atomic<int> waitingEvents_ = 0;
  mutable std::mutex mutex_;  // protects the player's id and tokens, which several threads use
  std::string playerId_;
  Text signInToken_;
  Text clientToken_;

  // The last state of the connection that the owner was told. Used only on the owner's thread.
  std::atomic<PlayerState> shownState_ = PlayerState::None;
  int shownAttempt_ = -1;
  std::optional<OutsideWork> attempt_;  // exists while the owner waits for the link

  // Only the network loop's thread uses the members below, unless their comments say otherwise.
  Loop loop_;
  Connection connection_;
  PingUtil pingUtil_;
  Timer waitForConfig_;
  PlayerState state_ = PlayerState::None;
  bool isConnecting_ = false;
  int retries_ = 0;
  std::chrono::milliseconds peerDefaultTtl_{0};
  // The time at which the last ping was answered. This clock goes on while the computer sleeps, so that a connection
  // that was lost during the sleep is noticed at once.
  Clock::time_point lastPingTime_;
};

}  // namespace veloria::net
