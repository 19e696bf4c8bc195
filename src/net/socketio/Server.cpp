/*
 * Serves Socket.IO clients whose links come from its own listener or through `Admit`. `Accepted`
 * makes a `Socket` for each link and keeps it in `sockets_`, which owns it. The socket greets the
 * client, checks with pings that it is still there, and passes events to the handler once the
 * client has asked to connect. `Socket::Close` ends a single connection: it stops the timers,
 * tells the handler and takes the socket out of the map.
 */
#include "net/socketio/Server.h"

#include "base/Random.h"
#include "base/SeldomLog.h"

namespace veloria::net::socketio {

Server::Server(Loop& loop, const ServerOptions& options, ServerHandler& handler)
    : loop_(loop), options_(options), handler_(handler) {
  listener_ = ListenForWebSocketLinks(
      loop, options.listen, [this](std::shared_ptr<Link> link) { return Accepted(std::move(link)); }, {path, true});
}

Server::~Server() {
  // Stops listening first, so that no new link arrives while the others are closed.
  listener_.reset();
  // Closes the links directly. `Socket::Close` would call the handler and take entries out of the
  // map during this loop.
  for (const auto& [_, socket] : sockets_) socket->link_->Close();
}

void Server::Admit(const WebSocketRequest& request) {
  // These links go through `Accepted` too, so they count towards `mostClients`.
  AdmitWebSocketLink(loop_, request, options_.listen.limits,
                     [this](std::shared_ptr<Link> link) { return Accepted(std::move(link)); }, {path, true});
}

LinkOwner* Server::Accepted(std::shared_ptr<Link> link) {
  if (sockets_.size() >= options_.mostClients && !MakeRoom()) return nullptr;
  const auto socket = std::make_shared<Socket>(*this, std::move(link));
  // The key is the socket's own address, which lets `Close` find the entry from `this`.
  sockets_.emplace(socket.get(), socket);
  return socket.get();
}

bool Server::MakeRoom() {
  // False sorts before true, so clients that haven't connected come first, and among them the one
  // heard longest ago. With two of these heard at 10 s and 12 s and a connected one heard at 5 s,
  // the one from 10 s is chosen. `first` is a copy of the shared pointer, which keeps the socket
  // alive during its `Close`.
  const auto [_, first] = *std::ranges::min_element(sockets_, {}, [](const auto& entry) {
    return std::pair(entry.first->isConnected_, entry.first->allowance_.HeardAt());
  });
  // If even the smallest entry is connected, all of them are.
  if (first->isConnected_) return false;
  first->Close("it has been silent the longest, and there are too many");
  return true;
}

Socket::Socket(Server& server, std::shared_ptr<Link> link)
    : server_(server),
      link_(std::move(link)),
      allowance_(server.options_.messagesPerSecond, server.options_.burst),
      ping_(server.loop_,
            [this] {
              // Started before the ping is sent, because a failed `Send` closes the socket and
              // stops the timers. In the other order this timer would run on for a closed socket.
              silence_.Once(server_.options_.pingTimeout);
              Send(std::string_view(&socketio::ping, 1));
            }),
      silence_(server.loop_, [this] { Close("no answer to a ping"); }) {}

void Socket::OnLinkOpened() {
  Json greeting;
  greeting.Set("sid", NewRandomId());
  greeting.Set("upgrades", Json::List());
  // The client learns both times so that it can tell when the server has gone silent: with the
  // defaults after 25 + 20 = 45 s.
  greeting.Set("pingInterval", server_.options_.pingInterval.count());
  greeting.Set("pingTimeout", server_.options_.pingTimeout.count());
  greeting.Set("maxPayload", server_.options_.listen.limits.longestMessage);
  Send(socketio::open + greeting.Write());
  ping_.Once(server_.options_.pingInterval);
}

void Socket::OnLinkMessage(std::span<const std::uint8_t> bytes) {
  if (!allowance_.CountMessage(bytes.size())) return Close("it floods");
  const std::string_view message(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  if (message.empty()) return;
  if (message[0] == pong) {
    // The next ping is counted from the pong, so only one is unanswered at a time. With the
    // defaults it follows after 25 s, and the client has 20 s to answer.
    silence_.Stop();
    ping_.Once(server_.options_.pingInterval);
  } else if (message[0] == socketio::close || message.starts_with(disconnect)) {
    Close("the client said goodbye");
  } else if (message.starts_with(connect) && !isConnected_) {
    isConnected_ = true;
    Json answer;
    answer.Set("sid", NewRandomId());
    // Sent before `OnConnect`, so that events which the handler emits there reach the client after
    // this answer.
    Send(std::string(connect) + answer.Write());
    if (!isClosed_) server_.handler_.OnConnect(*this);
  } else if (message.starts_with(event) && isConnected_) {
    try {
      server_.handler_.OnEvent(*this, ReadEvent(message));
    } catch (const std::exception& error) {
      // Both an unreadable event and an exception from the handler end this client's connection
      // only.
      Close(error.what());
    }
  }
  // Also runs after a `Close` above, which is possible because `Close` puts off the destruction of
  // the socket.
  allowance_.EndMessage();
}

void Socket::Emit(const Event& event) { Send(WriteEvent(event)); }

void Socket::Send(std::string_view message) {
  if (isClosed_) return;
  allowance_.Give(message.size());
  try {
    link_->Send({reinterpret_cast<const std::uint8_t*>(message.data()), message.size()}, SendType::Reliable);
  } catch (const Error& error) {
    Close(error.what());
  }
}

void Socket::Close(const std::string& reason) {
  // Set before anything else, so that a call which comes back from the link or the handler ends
  // here and `OnDisconnect` is called at most once.
  if (std::exchange(isClosed_, true)) return;
  log::WriteSeldom(log::Level::Info, "The Socket.IO link of " + Peer() + " ended: " + reason);
  ping_.Stop();
  silence_.Stop();
  link_->Close();
  // The handler hasn't heard of clients that never connected.
  if (isConnected_) server_.handler_.OnDisconnect(*this);
  // Removes this client's socket, but lets the network loop destroy it later, because the code that has called this
  // function may still use it.
  const auto self = server_.sockets_.extract(this);
  // The task does nothing itself; the shared pointer that it holds keeps the socket alive until
  // the loop is done with it.
  if (self) server_.loop_.Post([held = self.mapped()] {});
}

}  // namespace veloria::net::socketio
