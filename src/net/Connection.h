#pragma once

#include <atomic>
#include <mutex>

#include "net/LogUtil.h"
#include "net/transport/HostSearch.h"
#include "net/transport/Link.h"

namespace veloria::net {

// Hears of a connection, on the loop's thread.
class ConnectionOwner {
 public:
  virtual void OnConnectionOpened() = 0;
  virtual void OnPacketReceived(Envelope envelope) = 0;
  // The link was not made or is lost.
  virtual void OnConnectionError(const std::string& error) = 0;

 protected:
  ~ConnectionOwner() = default;
};

// Envelopes to and from one server, over one link after the other: each Init makes a new one. Every member is for the
// loop's thread, but those that say otherwise.
class Connection final : LinkOwner {
 public:
  Connection(Loop& loop, LinkTarget target, const LogUtil& logUtil, ConnectionOwner& owner);

  // Gives up the present link and begins to make a new one.
  void Init();
  void Stop();

  // True when the link took the envelope over; that is not yet a delivery. Any thread.
  bool Send(Envelope& envelope, SendType type);

  // Until the connection is ready only the request to connect may leave. Any thread.
  bool IsConnected(OutgoingPacketActions action) const;
  bool IsConnected() const;
  std::int64_t GetPacketLost() const;

  // Numbers the links. Readiness belongs to one of them: a late word about an old link can't open the gate of the
  // next one before its handshake. Any thread.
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
  mutable std::mutex mutex_;  // guards the pointer only
  std::shared_ptr<Link> link_;
};

}  // namespace veloria::net
