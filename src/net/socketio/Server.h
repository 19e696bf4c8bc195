#pragma once

#include <map>

#include "net/server/Allowance.h"
#include "net/socketio/Packets.h"
#include "net/transport/WebSocketLink.h"

namespace veloria::net::socketio {

struct ServerOptions {
  ListenOptions listen{.protocol = ConnectionProtocol::WebSocket};
  std::chrono::milliseconds pingInterval{25000};
  std::chrono::milliseconds pingTimeout{20000};
  int messagesPerSecond = 250;  // a client that sends more messages per second than this is disconnected
  int burst = 1000;
  std::size_t mostClients = 10'000;
};

class Socket;

// The functions that a server calls when something happens to one of its clients. They are called on the network loop's
// thread.
class ServerHandler {
 public:
  virtual void OnConnect(Socket& socket) = 0;
  virtual void OnEvent(Socket& socket, const Event& event) = 0;
  // Called when a client's connection has ended. Afterwards the `socket` is destroyed.
  virtual void OnDisconnect(Socket& socket) = 0;

 protected:
  ~ServerHandler() = default;
};

// Accepts Socket.IO clients until it is destroyed. Must be used on the network loop's thread.
class Server {
 public:
  // Begins to accept clients. Throws Error if the port is taken.
  Server(Loop& loop, const ServerOptions& options, ServerHandler& handler);
  // Disconnects all clients, without calling `OnDisconnect` for them.
  ~Server();

  std::uint16_t Port() const { return listener_->Port(); }

  // Accepts a web page's link, which has come to the HTTP server. Any thread may call this.
  void Admit(const WebSocketRequest& request);

 private:
  friend class Socket;

  LinkOwner* Accepted(std::shared_ptr<Link> link);
  // Disconnects the client that has been silent the longest since it opened its link, to make room for another one.
  // Gives false if all clients have greeted the server, since these may be players.
  bool MakeRoom();

  Loop& loop_;
  const ServerOptions options_;
  ServerHandler& handler_;
  std::map<const Socket*, std::shared_ptr<Socket>> sockets_;
  std::unique_ptr<Listener> listener_;
};

// A connected client, from the server's point of view.
class Socket final : LinkOwner {
 public:
  Socket(Server& server, std::shared_ptr<Link> link);

  void Emit(const Event& event);
  void Close(const std::string& reason);
  std::string Peer() const { return link_->Peer(); }

 private:
  friend class Server;

  void OnLinkOpened() override;
  void OnLinkMessage(std::span<const std::uint8_t> message) override;
  void OnLinkGarbage(const std::string&) override {}
  void OnLinkClosed(const std::string& reason, bool isClean) override { Close(reason); }
  void Send(std::string_view message);

  Server& server_;
  const std::shared_ptr<Link> link_;
  bool isConnected_ = false;
  bool isClosed_ = false;
  Allowance allowance_;
  Timer ping_;
  Timer silence_;
};

}  // namespace veloria::net::socketio
