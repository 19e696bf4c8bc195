#pragma once

#include <chrono>
#include <functional>

#include "base/Clock.h"
#include "net/socketio/Client.h"

namespace veloria::net {

// A session with the server that continues after a lost connection. Packets that the server hasn't confirmed are sent
// again when the connection is back. A session must be created, used and destroyed on the thread of its queue, and not
// be destroyed in one of its own events.
class StickyConnection {
 public:
  enum class DisconnectMode { LowConnection, Local, ServerDisconnect };

  StickyConnection(MainThreadQueue& queue, std::string host, std::uint16_t port);

  // Called with each packet from the server. `act` is the name of the operation that the packet is about.
  std::function<void(const Json& body, const std::string& act)> OnReceivedPacket;
  // Called when a new session has begun. Now the player can log in.
  std::function<void()> OnConnectedToServer;
  // Called when the session continues after a lost connection.
  std::function<void()> OnResumed;
  std::function<void()> OnKeepAlive;
  std::function<void(DisconnectMode)> OnDisconnected;

  void Connect() { socketIO_.Connect(); }
  void SendPacket(const Json& body);
  // Ends the session with the server for good. After that no more events are delivered.
  void Close();

  // Must be called once the server has accepted the player's login. From then on the session is kept alive, and resumed
  // after a lost link.
  void StartKeepAlive();

  // Must be called once a frame. `delta` is the game's time since the last frame, `realDelta` the real time.
  void Update(float delta, float realDelta);
  // Must be called when the application is paused, and when it continues.
  void Pause(std::chrono::system_clock::time_point now = std::chrono::system_clock::now());
  void Resume(std::chrono::system_clock::time_point now = std::chrono::system_clock::now());

  bool ConnectedToServer() const { return isConnected_; }
  bool IsLowConnection() const { return isConnected_ && disconnectTimer_ > 4; }
  // How long the server takes to answer, in milliseconds. While an answer is late, this number grows.
  float Ping() const { return ping_; }

 private:
  struct SendBuffer {
    std::int32_t packetNumber = 0;
    Json data;  // the packet as it was sent, so that it can be sent again if the server doesn't confirm it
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
  std::vector<SendBuffer> sendBuffers_;  // packets that the server hasn't confirmed yet, the oldest first

  bool isKeptAlive_ = false;
  float keepAliveTimer_ = 0;
  float disconnectTimer_ = 0;  // the seconds since the last packet from the server

  float ping_ = 0;
  bool isPingPending_ = false;
  float pingTimer_ = 0;
  Clock::time_point pingStart_;

  std::chrono::system_clock::time_point pauseTime_;
  float pauseDisconnectTime_ = 0;
};

}  // namespace veloria::net
