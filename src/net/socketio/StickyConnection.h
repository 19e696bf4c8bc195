#pragma once

#include <chrono>

#include "base/Clock.h"
#include "net/socketio/Client.h"

namespace veloria::net {

// A session that outlives its links: what the server hasn't confirmed is said again when the link is back. Make, use
// and destroy it on the thread of the queue, not in one of its own events.
class StickyConnection {
 public:
  enum class DisconnectMode { LowConnection, Local, ServerDisconnect };

  StickyConnection(MainThreadQueue& queue, std::string host, std::uint16_t port);

  // A packet from the server with the operation it names.
  std::function<void(const Json& body, const std::string& act)> OnReceivedPacket;
  // A new session began: the time to log in.
  std::function<void()> OnConnectedToServer;
  // The session goes on after a lost link.
  std::function<void()> OnResumed;
  std::function<void()> OnKeepAlive;
  std::function<void(DisconnectMode)> OnDisconnected;

  void Connect() { socketIO_.Connect(); }
  void SendPacket(const Json& body);
  // Ends the session for good. No event follows.
  void Close();

  // The server accepted the login: from now on the session is kept alive, and resumed after a lost link.
  void StartKeepAlive();

  // Once a frame, with the game's seconds and the real ones since the last.
  void Update(float delta, float realDelta);
  // The application pauses or goes on.
  void Pause(std::chrono::system_clock::time_point now = std::chrono::system_clock::now());
  void Resume(std::chrono::system_clock::time_point now = std::chrono::system_clock::now());

  bool ConnectedToServer() const { return isConnected_; }
  bool IsLowConnection() const { return isConnected_ && disconnectTimer_ > 4; }
  // Milliseconds. Grows while an answer is overdue.
  float Ping() const { return ping_; }

 private:
  struct SendBuffer {
    std::int32_t packetNumber = 0;
    Json data;  // as it was sent
  };

  void OnEvent(const socketio::Event& event);
  void OnResume(const Json& answer);
  void ReadPacket(const Json& packet);
  void Drop(DisconnectMode mode);
  float SincePing() const;

  socketio::Client socketIO_;
  bool isConnected_ = false;
  std::string stickyConnectionId_;
  std::int32_t lastPacketNumber_ = 0;
  std::vector<SendBuffer> sendBuffers_;  // the oldest first

  bool isKeptAlive_ = false;
  float keepAliveTimer_ = 0;
  float disconnectTimer_ = 0;  // since the last sign of life

  float ping_ = 0;
  bool isPingPending_ = false;
  float pingTimer_ = 0;
  Clock::time_point pingStart_;

  std::chrono::system_clock::time_point pauseTime_;
  float pauseDisconnectTime_ = 0;
};

}  // namespace veloria::net
