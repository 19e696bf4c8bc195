#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <unordered_map>

#include "net/server/Session.h"
#include "net/transport/WebSocketLink.h"

namespace veloria::net {

// The functions that a server calls when something happens to one of its players. They are called on the network loop's
// thread, and for each player in the right order.
class ServerHandler {
 public:
  virtual ~ServerHandler() = default;

  // Called when a player wants to connect. `config` is the answer that the player will get; the handler adds the room
  // and the voice channel that are still held for this player. An error refuses the player. Messages that are sent to
  // the session during this call reach the player after the answer.
  //
  // If the player already has a session, the new one replaces it, and `OnDisconnect` is not called for the old one.
  virtual std::optional<ErrorPacket> OnConnect(Session& session, const ConnectPacket& request,
                                               RemoteConfigPacket& config) = 0;

  // Called for every message except pings, which the server answers itself.
  virtual void OnPacket(Session& session, const Envelope& envelope) = 0;

  // Called when the connection to a player is lost. The session is destroyed after this call.
  virtual void OnDisconnect(Session& session) = 0;
};

// The player to whom a client's token belongs. `token` is the one that the client must use from now on.
struct Known {
  std::string playerId;
  std::string token;
};

struct ServerOptions {
  ListenOptions listen;
  std::string appToken;  // the app's token, which the server expects from every client; if empty, any token is accepted
  // Finds the player to whom a client's token belongs, and throws Error if there is none. Without this function the
  // server can't check who a client is, so it must accept connections only from its own machine.
  std::function<Known(const std::string& token)> recognise;
  // The configuration that the server sends to each player who connects. The server adds the player's id to it.
  RemoteConfigPacket config{.pingInterval = 2000,
                            .peerDefaultTtl = 10'000,
                            .timeoutLimit = 32,
                            .timeoutMin = 3000,
                            .timeoutMax = 5000,
                            .loopDelayTime = 60};
  // How many messages a client may send per second, and how many in a short burst. A client that sends more is
  // disconnected. Long messages count as several.
  int messagesPerSecond = 250;
  int burst = 1000;
  std::size_t mostSessions = 10'000;
};

// Accepts connections at one port, and answers handshakes and pings. If a client is silent, sends invalid data or sends
// too much, only its own connection is closed.
class Server {
 public:
  // Begins to accept connections. Throws Error if the port is taken or the certificate can't be read. The handler and
  // the network loop must outlive the server.
  Server(Loop& loop, ServerOptions options, ServerHandler& handler);
  // Closes the connections to all clients. Like the constructor, this may run on any thread.
  ~Server();

  std::uint16_t Port() const { return port_; }

  // Also accepts other machines, at this port and with this certificate, until `Close`. Throws Error if the port is
  // taken. Any thread may call this.
  void Open(std::uint16_t port, const Certificate& certificate);
  // Accepts only this machine again, and disconnects all others. With a farewell, their games hear why, and don't try
  // to come back.
  void Close(const std::optional<ErrorPacket>& farewell = {});

  // Accepts a web page's link, which has come to the HTTP server. Any thread may call this.
  void Admit(const WebSocketRequest& request);

  // The session of a player who is connected now, or null. Must be called on the network loop's thread.
  Session* Find(const std::string& playerId) const;

 private:
  friend class Session;

  std::unique_ptr<Listener> Listen(const ListenOptions& options);
  LinkOwner* Accepted(std::shared_ptr<Link> link);
  // Whoever has waited longest of those who aren't players yet; null if all are.
  std::shared_ptr<Session> FirstStranger();
  // Makes this session the current one of its player. If the player has an older session, that one is closed.
  void Seat(Session& session);
  void Remove(Session& session, bool wasGreeted);
  void Sweep();

  Loop& loop_;
  const ServerOptions options_;
  ServerHandler& handler_;
  std::unique_ptr<Listener> listener_;
  std::uint16_t port_ = 0;
  std::unique_ptr<Listener> network_;  // accepts other machines
  std::unordered_map<Session*, std::shared_ptr<Session>> sessions_;
  // Those who weren't players yet when they came, in this order.
  std::deque<std::weak_ptr<Session>> strangers_;
  std::unordered_map<std::string, Session*> players_;
  std::unique_ptr<Timer> sweep_;
};

}  // namespace veloria::net
