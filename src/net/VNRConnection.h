#pragma once

#include <atomic>
#include <mutex>

#include "base/MainThreadQueue.h"
#include "base/SharedTime.h"
#include "net/Connection.h"
#include "net/PingUtil.h"
#include "net/Requests.h"

namespace veloria::net {

class RevavIzodaroException : public Error {
 public:
  using Error::Error;
};

// One connection to one real-time server. It makes the link, shakes hands, keeps the link alive and comes back by
// itself for as long as it isn't disposed of. What the envelopes mean is its owner's business.
//
// Make, use and destroy it on the thread of the queue; all events come there, one at a time. SendOp and the questions
// may come from any thread.
class VNRConnection final : ConnectionOwner {
 public:
  // Throws RevavIzodaroException without a token or an address, Error for an unknown protocol.
  VNRConnection(MainThreadQueue& queue, std::string appToken, std::int32_t appVersion, std::string ip,
                std::uint16_t port, bool isEncrypted, ConnectionProtocol connectionProtocol, LogType logType,
                std::string authorityFile = {});
  ~VNRConnection();

  // The state of the connection; with Connected also what the server still holds for this player.
  std::function<void(PlayerState, const std::optional<RoomCacheResponsePacket>&,
                     const std::optional<VoiceChannelCacheResponsePacket>&)>
      onPlayerStateChanged;
  // Every envelope but pings, from when the owner has set the connection ready. A refusal always comes through.
  std::function<void(const Envelope&)> onPacketReceived;
  std::function<void(const Text&)> onNewClientTokenReceived;
  std::function<void(const LogData&)> onLogReceived;

  // Connects, unless that is under way already; `onBegun` is told when the attempt has begun.
  void Init(std::function<void()> onBegun = {});

  // Lets traffic through. The owner does so when it hears of the state Connected; a lost link ends it.
  void SetIsReady(bool isReady);

  // True when the request was handed to the link. False, and a log record, for a packet that doesn't fit the action.
  bool SendOp(OutgoingPacketActions packetAction, const OpRequest& opRequest, SendType sendType = SendType::Reliable,
              bool isInternal = false);

  // Ends the connection for good. No event follows.
  void Dispose();

  bool IsAvailable() const { return connection_.IsConnected(); }
  // Milliseconds, -1 while there is no answer from the server.
  std::int16_t GetPing() const { return pingUtil_.GetLastPing(); }
  std::int64_t GetPacketLost() const { return connection_.GetPacketLost(); }
  // The server's clock as of its last message, or this machine's before any.
  std::chrono::system_clock::time_point LastServerTime() const;
  static std::string Version() { return "4.0.1"; }

  PlayerState State() const { return shownState_; }
  // Set by the owner before the first Init, then by the server.
  std::string PlayerId() const;
  void SetPlayerId(std::string playerId);
  // By which the server recognises the player as long as it hasn't given him a token of its own.
  void SetSignInToken(std::string token);
  // No pings leave while the application is paused.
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
  mutable std::mutex mutex_;  // guards the texts
  std::string playerId_;
  Secret signInToken_;
  Secret clientToken_;

  // As the owner has heard it, on the owner's thread.
  std::atomic<PlayerState> shownState_ = PlayerState::None;
  int shownAttempt_ = -1;

  // The loop's thread is the only one that touches what follows, but where it says otherwise.
  Loop loop_;
  Connection connection_;
  PingUtil pingUtil_;
  Timer waitForConfig_;
  PlayerState state_ = PlayerState::None;
  bool isConnecting_ = false;
  int retries_ = 0;
  std::chrono::milliseconds peerDefaultTtl_{0};
  Clock::time_point lastPingTime_;  // with the time asleep, in which the link was silent, too
};

}  // namespace veloria::net
