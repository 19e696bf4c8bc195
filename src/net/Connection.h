#pragma once

#include <atomic>
#include <mutex>

#include "net/LogUtil.h"
#include "net/transport/HostSearch.h"
#include "net/transport/Link.h"

namespace veloria::net {

// The functions by which a connection tells its owner what has happened. They are called on the network loop's thread.
class ConnectionOwner {
 public:
  virtual void OnConnectionOpened() = 0;
  virtual void OnPacketReceived(Envelope envelope) = 0;
  // Called when the connection to the server failed or was lost.
  virtual void OnConnectionError(const std::string& error) = 0;

 protected:
  ~ConnectionOwner() = default;
};

// Exchanges messages with one server. `Init` can be called again to connect anew. All functions must be called on the
// network loop's thread, unless their comment says otherwise.
class Connection final : LinkOwner {
 public:
  Connection(Loop& loop, LinkTarget target, const LogUtil& logUtil, ConnectionOwner& owner);

  // Closes the present connection to the server, if there is one, and begins to connect again.
  void Init();
  void Stop();

  // Sends a message to the server. Returns true if the message was accepted for sending, which doesn't mean that it
  // arrives. May be called on any thread.
  bool Send(Envelope& envelope, SendType type);

  // Whether a message of this kind may be sent now. Until the server has accepted the connection, only the request to
  // connect may be sent. Any thread may call this.
  bool IsConnected(OutgoingPacketActions action) const;
  bool IsConnected() const;
  std::int64_t GetPacketLost() const;

  // Each attempt to connect has a number. `SetReady` allows messages only for the attempt with this number, so that a
  // late event of an old connection can't allow them on the new one too early. These functions may be called on any
  // thread.
  int Attempt() const { return attempt_; }
  void SetReady(int attempt) { readyAttempt_ = attempt; }
  bool IsReady(int attempt) const { return readyAttempt_ == attempt; }

  // Sets the key with which ENet and KCP connections are encrypted from the next attempt on.
  void SetKey(std::shared_ptr<DatagramKey> key) { target_.key = std::move(key); }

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
  LinkTarget target_;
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
  mutable std::mutex mutex_;  // protects the pointer `link_`, and nothing else, against use by several threads at once
  std::shared_ptr<Link> link_;
};

}  // namespace veloria::net
