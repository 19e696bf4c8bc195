#pragma once

#include <deque>
#include <unordered_map>

#include "net/socketio/Server.h"

namespace veloria::server {

class MatchSessions;

// A player's session with the match server. It goes on when the player's connection is lost and they connect again.
class MatchSession {
 public:
  MatchSession(MatchSessions& sessions, std::string id);

  // Sends a message to the player. It arrives once and in the right order, if need be over the player's next
  // connection.
  void Send(Json body);
  bool IsOnline() const { return socket_ != nullptr; }
  // How many bytes were sent to the player that their game hasn't confirmed yet.
  std::int64_t Waiting() const { return waitingBytes_; }

 private:
  friend class MatchSessions;

  // Ends the session soon, since a message to the player can't be delivered any more: without it their game would
  // differ from those of the others.
  void EndSoon(const char* reason);

  struct Packet {
    std::string id;
    Json data;
    std::int64_t size = 0;
  };

  MatchSessions& sessions_;
  const std::string id_;
  net::socketio::Socket* socket_ = nullptr;
  std::deque<Packet> unconfirmed_;
  std::int64_t waitingBytes_ = 0;  // the size in bytes of all packets that the player hasn't confirmed yet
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

// The sessions of all players who are connected to the match server. They run on the thread of `loop`.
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
  // Counts the bytes that players have yet to confirm; `bytes` is negative when some were confirmed. If there are too
  // many in all sessions together, the session with the most is ended.
  void Count(MatchSession& session, std::int64_t bytes);
  MatchSession* Find(const net::socketio::Socket& socket) const;

  net::Loop& loop_;
  const std::chrono::milliseconds longestAbsence_;
  MatchSessionsHandler& handler_;
  std::map<std::string, std::shared_ptr<MatchSession>> sessions_;
  std::unordered_map<const net::socketio::Socket*, MatchSession*> linked_;
  // The size in bytes of all packets that players haven't confirmed yet, in all sessions together.
  std::int64_t waitingBytes_ = 0;
};

}  // namespace veloria::server
