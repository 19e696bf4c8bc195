#pragma once

#include <atomic>
#include <mutex>

#include "net/LogUtil.h"
#include "net/transport/HostSearch.h"
#include "net/transport/Link.h"

namespace veloria::net {

// Receives the events of a connection, on the network loop's thread.
class ConnectionOwner {
 public:
  virtual void OnConnectionOpened() = 0;
  virtual void OnPacketReceived(Envelope envelope) = 0;
  // Called when the connection couldn't be made, or was lost.
  virtual void OnConnectionError(const std::string& error) = 0;

 protected:
  ~ConnectionOwner() = default;
};

// Exchanges messages with one server. Each call of `Init` replaces the network link by a new one. Members are called on
// the network loop's thread, unless their comment says otherwise.
class Connection final : LinkOwner {
 public:
  Connection(Loop& loop, LinkTarget target, const LogUtil& logUtil, ConnectionOwner& owner);

  // Closes the present connection to the server, if there is one, and begins to connect again.
  void Init();
  void Stop();

  // Sends an envelope to the server. Gives true if the link has accepted it; whether it will arrive is not known yet.
  // Any thread may call this.
  bool Send(Envelope& envelope, SendType type);

  // Whether a message of this kind may be sent now. Until the server has accepted the connection, only the request to
  // connect may be sent. Any thread may call this.
  bool IsConnected(OutgoingPacketActions action) const;
  bool IsConnected() const;
  std::int64_t GetPacketLost() const;

  // The number of the present network link, and whether messages may be sent over it. The number keeps a late event of
  // an old link from releasing messages on the new one before its handshake is done. Any thread may call these
  // functions.
  int Attempt() const { return attempt_; }
  void SetReady(int attempt) { readyAttempt_ = attempt; }
  bool IsReady(int attempt) const { return readyAttempt_ == attempt; }

  void ConfigPeer(const RemoteConfigPacket& config);

 private:
  struct Family;

  void OnLinkOpened() override;
  void OnLinkMessage(std::span<const std::uint8_t> message) override;
  void OnLinkGarbage(const std::string& error) override;
  void OnLinkClosed(const std::string& reason, bool isClean) override;

  void Open(const std::string& host);
  void Drop();
  void ReportLater(Clock::time_point due, std::string error);
  std::shared_ptr<Link> CurrentLink() const;

  Loop& loop_;
  const LinkTarget target_;
  const Family& family_;
  const LogUtil& logUtil_;
  ConnectionOwner& owner_;
  Clock::time_point begun_;
  bool isOpen_ = false;
  Timer guard_;
  Timer report_;
  std::string error_;
  std::unique_ptr<HostSearch> search_;
  std::atomic<int> attempt_ = 0;
  std::atomic<int> readyAttempt_ = -1;
  mutable std::mutex mutex_;  // guards only the pointer to the network link
  std::shared_ptr<Link> link_;
};

}  // namespace veloria::net
