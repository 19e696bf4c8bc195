#pragma once

#include "base/MainThreadQueue.h"
#include "base/Sleep.h"
#include "net/socketio/Packets.h"
#include "net/transport/Link.h"

namespace veloria::net::socketio {

// A Socket.IO client that comes back by itself until it is closed. Make, use and destroy it on the thread of the queue;
// events come there as well, in their order. The first of each link is "connect".
class Client final : LinkOwner {
 public:
  Client(MainThreadQueue& queue, std::string host, std::uint16_t port, std::function<void(const Event&)> onEvent);
  ~Client();

  void Connect();
  // Goes out on the link whose events are being heard. What is said while that one is down is lost.
  void Emit(Event event);
  // Says goodbye for good. No event follows.
  void Close();

 private:
  void OnLinkOpened() override {}
  void OnLinkMessage(std::span<const std::uint8_t> message) override;
  void OnLinkGarbage(const std::string&) override {}
  void OnLinkClosed(const std::string& reason, bool isClean) override;

  void Open();
  void Read(std::string_view message);
  void Tell(Event event);
  void Say(std::string_view message);
  void Lose(const std::string& reason);

  MainThreadQueue::Link events_;
  const LinkTarget target_;
  const std::function<void(const Event&)> onEvent_;
  int heardAttempt_ = 0;  // of the queue's thread
  bool isClosed_ = false;

  // What follows belongs to the loop's thread.
  Loop loop_;
  std::shared_ptr<Link> link_;
  int attempt_ = 0;
  std::chrono::milliseconds longestSilence_;
  std::chrono::milliseconds pause_;
  Timer silence_;
  SleepWatch sleep_;
  Timer again_;
};

}  // namespace veloria::net::socketio
