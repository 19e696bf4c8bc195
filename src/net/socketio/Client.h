#pragma once

#include <functional>

#include "base/MainThreadQueue.h"
#include "base/Uptime.h"
#include "net/socketio/Packets.h"
#include "net/transport/HostSearch.h"
#include "net/transport/Link.h"

namespace veloria::net::socketio {

// A Socket.IO client that reconnects by itself until it is closed. It must be created, used and destroyed on the thread
// of the queue that it was given. All events come on that thread and in order. The first event of each connection is
// "connect".
class Client final : LinkOwner {
 public:
  Client(MainThreadQueue& queue, std::string host, std::uint16_t port, std::function<void(const Event&)> onEvent);
  ~Client();

  void Connect();
  // Sends an event to the server. If the connection is down, the event is lost.
  void Emit(Event event);
  // Closes the connection for good. After that no more events are delivered.
  void Close();

 private:
  void OnLinkOpened() override {}
  void OnLinkMessage(std::span<const std::uint8_t> message) override;
  void OnLinkGarbage(const std::string&) override {}
  void OnLinkClosed(const std::string& reason, bool isClean) override;

  void Open();
  void Read(std::string_view message);
  void Tell(Event event);
  void Send(std::string_view message);
  void Lose(const std::string& reason);

  MainThreadQueue::Link events_;
  const LinkTarget target_;
  const std::function<void(const Event&)> onEvent_;
  int heardAttempt_ = 0;  // the number of the connection whose events are delivered now; each connection has its own
  bool isClosed_ = false;

  // The members below are used on the network loop's thread only.
  Loop loop_;
  std::unique_ptr<HostSearch> search_;
  std::shared_ptr<Link> link_;
  int attempt_ = 0;
  std::chrono::milliseconds longestSilence_;
  std::chrono::milliseconds pause_;
  Timer silence_;
  SleepWatch sleep_;
  Timer again_;
};

}  // namespace veloria::net::socketio
