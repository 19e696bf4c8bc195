#pragma once

#include <deque>
#include <unordered_map>

#include "net/socketio/Server.h"

namespace veloria::server {

class MatchSessions;

// The conversation of a player with the match server, which goes on over all connections of that player.
class MatchSession {
 public:
  MatchSession(MatchSessions& sessions, std::string id);

  // Sends a message, which the player gets once and in order, if need be over their next connection.
  void Send(Json body);
  bool IsOnline() const { return socket_ != nullptr; }
  // How many bytes the player hasn't confirmed yet.
  std::int64_t Waiting() const { return waitingBytes_; }

 private:
  friend class MatchSessions;

  // Ends the session soon, since a message to the player is lost: without it their game would differ from that of the
  // others.
  void GiveUp(const char* reason);

  struct Packet {
    std::string id;
    Json data;  // the packet's content, in the form in which it is sent
    std::int64_t size = 0;
  };

  MatchSessions& sessions_;
  const std::string id_;
  net::socketio::Socket* socket_ = nullptr;
  std::deque<Packet> unconfirmed_;
  std::int64_t waitingBytes_ = 0;  // the size of all packets that the player hasn't confirmed yet
  int lastSent_ = 0;
  std::int64_t lastReceived_ = -1;  // the number of the last packet received from the player; -1 before the first one
  net::Timer lost_;
  net::Timer gone_;
};

class MatchSessionsHandler {
 public:
  virtual void OnPacket(MatchSession& session, const Json& body) = 0;
  virtual void OnLinkLost(MatchSession& session) = 0;
  // Called when a player was away for too long. The session is gone after this call.
  virtual void OnGone(MatchSession& session) = 0;

 protected:
  ~MatchSessionsHandler() = default;
};

// All sessions of a match server, on the thread of its loop.
class MatchSessions final : public net::socketio::ServerHandler {
 public:
  MatchSessions(net::Loop& loop, std::chrono::milliseconds longestAbsence, MatchSessionsHandler& handler)
      : loop_(loop), longestAbsence_(longestAbsence), handler_(handler) {}

 private:
  friend class MatchSession;

  void OnConnect(net::socketio::Socket& socket) override;
  void OnEvent(net::socketio::Socket& socket, const net::socketio::Event& event) override;
  void OnDisconnect(net::socketio::Socket& socket) override;

  void Begin(net::socketio::Socket& socket);
  void Resume(net::socketio::Socket& socket, const std::string& id);
  void Receive(MatchSession& session, const Json& packet);
  void End(MatchSession& session);
  void Link(MatchSession& session, net::socketio::Socket& socket);
  // Counts bytes that wait to be confirmed, or no longer do. If there are too many in all, the session with the most is
  // given up.
  void Count(MatchSession& session, std::int64_t bytes);
  MatchSession* Find(const net::socketio::Socket& socket) const;

  net::Loop& loop_;
  const std::chrono::milliseconds longestAbsence_;
  MatchSessionsHandler& handler_;
  std::map<std::string, std::shared_ptr<MatchSession>> sessions_;
  std::unordered_map<const net::socketio::Socket*, MatchSession*> linked_;
  std::int64_t waitingBytes_ = 0;  // the size of the unconfirmed packets of all sessions
};

}  // namespace veloria::server
