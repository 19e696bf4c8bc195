#pragma once

#include <memory>
#include <unordered_map>

#include "net/server/Session.h"

namespace veloria::net {

// What the players of one server do, told on the loop's thread in the order in which each of them did it.
class ServerHandler {
 public:
  virtual ~ServerHandler() = default;

  // A player wants to come in. `config` is the answer as it will go out: put in the room and the voice channel that are
  // still held for this player. An error refuses the player. What is sent to the session here goes out after the
  // answer.
  //
  // When the player already has a session, this one takes its place: no OnDisconnect comes for the old one.
  virtual std::optional<ErrorPacket> OnConnect(Session& session, const ConnectPacket& request,
                                               RemoteConfigPacket& config) = 0;

  // Every message but pings, which are answered already.
  virtual void OnPacket(Session& session, const Envelope& envelope) = 0;

  // The player's link is lost. The session is gone after this call.
  virtual void OnDisconnect(Session& session) = 0;
};

// Somebody whose token was recognised, and the token by which he is known from then on.
struct Known {
  std::string playerId;
  std::string token;
};

struct ServerOptions {
  ListenOptions listen;
  std::string appToken;  // what clients have to show; any will do when empty
  // Whose token a client has brought; throws Error for nobody's. Without this clients are who they say they are: listen
  // on the loopback address only.
  std::function<Known(const std::string& token)> recognise;
  // The answer to every player who comes in; the player's id is filled in.
  RemoteConfigPacket config{.pingInterval = 2000,
                            .peerDefaultTtl = 10'000,
                            .timeoutLimit = 32,
                            .timeoutMin = 3000,
                            .timeoutMax = 5000,
                            .loopDelayTime = 60};
  // Above these a peer counts as a flood. Longer messages count as several.
  int messagesPerSecond = 250;
  int burst = 1000;
  std::size_t mostSessions = 10'000;
};

// Serves one port: accepts links, answers handshakes and pings, and closes links that are silent, broken or flooding;
// each with a log line and without harm to the others.
class Server {
 public:
  // Begins to serve. Throws Error when the port is taken or the certificate can't be read. The handler has to outlive
  // the server, the loop too.
  Server(Loop& loop, ServerOptions options, ServerHandler& handler);
  // Ends all links. May be called on any thread, as the constructor.
  ~Server();

  std::uint16_t Port() const { return port_; }

  // The session of a player who is here now. Loop's thread.
  Session* Find(const std::string& playerId) const;

 private:
  friend class Session;

  LinkOwner* Accepted(std::shared_ptr<Link> link);
  // The session has its place now; an older one of the same player ends.
  void Seat(Session& session);
  void Forget(Session& session, bool wasGreeted);
  void Sweep();

  Loop& loop_;
  const ServerOptions options_;
  ServerHandler& handler_;
  std::unique_ptr<Listener> listener_;
  std::uint16_t port_ = 0;
  std::unordered_map<Session*, std::shared_ptr<Session>> sessions_;
  std::unordered_map<std::string, Session*> players_;
  std::unique_ptr<Timer> sweep_;
};

}  // namespace veloria::net
