#pragma once

#include <deque>
#include <unordered_map>

#include "net/socketio/Server.h"

namespace veloria::server {

class MatchSessions;

// What one player and the match server say to each other. It outlives his links.
class MatchSession {
 public:
  MatchSession(MatchSessions& sessions, std::string id);

  // Reaches him once and in order, if need be on his next link.
  void Send(Json body);
  bool IsOnline() const { return socket_ != nullptr; }
  // Bytes that he hasn't confirmed yet.
  std::int64_t Waiting() const { return waitingBytes_; }

 private:
  friend class MatchSessions;

  // Ends it soon: with a gap his game would be another one.
  void GiveUp(const char* reason);

  struct Packet {
    std::string id;
    Json data;  // as it is sent
    std::int64_t size = 0;
  };

  MatchSessions& sessions_;
  const std::string id_;
  net::socketio::Socket* socket_ = nullptr;
  std::deque<Packet> unconfirmed_;
  std::int64_t waitingBytes_ = 0;  // in them
  int lastSent_ = 0;
  std::int64_t lastReceived_ = -1;  // none yet
  net::Timer lost_;
  net::Timer gone_;
};

class MatchSessionsHandler {
 public:
  virtual void OnPacket(MatchSession& session, const Json& body) = 0;
  virtual void OnLinkLost(MatchSession& session) = 0;
  // He was away for too long. The session is gone after the call.
  virtual void OnGone(MatchSession& session) = 0;

 protected:
  ~MatchSessionsHandler() = default;
};

// All sessions of one match server, on the thread of its loop.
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
  // Counts bytes that wait to be confirmed, or no longer do. Where there are too many, the session with the most is
  // given up.
  void Count(MatchSession& session, std::int64_t bytes);
  MatchSession* Find(const net::socketio::Socket& socket) const;

  net::Loop& loop_;
  const std::chrono::milliseconds longestAbsence_;
  MatchSessionsHandler& handler_;
  std::map<std::string, std::shared_ptr<MatchSession>> sessions_;
  std::unordered_map<const net::socketio::Socket*, MatchSession*> linked_;
  std::int64_t waitingBytes_ = 0;  // for all
};

}  // namespace veloria::server
