/*
 * Keeps a Socket.IO connection up, working on two threads. The public methods post their work to
 * the network loop; messages are read there, and events are posted back to the queue's thread.
 * `Open` looks up the host and opens a link, `Read` answers the handshake and the pings, and
 * `Lose` drops a broken link and plans the next `Open`. Each attempt has a number, which ties an
 * emitted event to the connection it was meant for.
 */
#include "net/socketio/Client.h"

#include "base/Log.h"
#include "net/transport/WebSocketLink.h"

namespace veloria::net::socketio {

using std::chrono::milliseconds;

namespace {

constexpr milliseconds longestOpening{10000};
// The pause doubles with each failure: 500, 1000, 2000, 4000 and then 5000 ms.
constexpr milliseconds shortestPause{500};
constexpr milliseconds longestPause{5000};

}  // namespace

Client::Client(MainThreadQueue& queue, std::string host, std::uint16_t port, std::function<void(const Event&)> onEvent)
    : events_(queue),
      target_{.protocol = ConnectionProtocol::WebSocket, .host = std::move(host), .port = port},
      onEvent_(std::move(onEvent)),
      longestSilence_(longestOpening),
      pause_(shortestPause),
      silence_(loop_, [this] { Lose("the server is silent"); }),
      again_(loop_, [this] { Open(); }) {}

Client::~Client() { Close(); }

void Client::Connect() {
  if (isClosed_) return;
  loop_.Post([this] {
    if (!link_) Open();
  });
}

void Client::Emit(Event event) {
  if (isClosed_) return;
  // Takes the number of the connection whose events the caller has heard, not the newest one. If
  // the caller is still handling an event of connection 1 while the loop has opened connection 2,
  // the event is dropped, because it belongs to a conversation that is over.
  loop_.Post([this, attempt = heardAttempt_, event = std::move(event)] {
    if (attempt == attempt_) Send(WriteEvent(event));
  });
}

void Client::Close() {
  if (std::exchange(isClosed_, true)) return;
  events_.Close();
  loop_.Run([this] {
    Send(disconnect);
    // The timers are stopped after the goodbye, because a failed `Send` calls `Lose`, which starts
    // `again_`.
    silence_.Stop();
    again_.Stop();
    search_.reset();
    if (link_) link_->Close();
    link_.reset();
  });
  loop_.Stop();
}

void Client::Open() {
  again_.Stop();
  ++attempt_;
  sleep_ = {};
  // One limit covers the search for the host, the opening of the link and the wait for the
  // server's greeting, which then sets its own limit.
  silence_.Once(longestOpening);
  search_ = std::make_unique<HostSearch>(loop_, target_.host, [this](const std::string& address) {
    if (address.empty()) return Lose("unknown host");
    // Only the copy gets the address. `target_` keeps the name, so each attempt looks it up again.
    LinkTarget target = target_;
    target.host = address;
    link_ = OpenWebSocketLink(loop_, target, *this, {std::string(path) + "?EIO=4&transport=websocket", true});
  });
}

void Client::OnLinkMessage(std::span<const std::uint8_t> message) {
  try {
    Read({reinterpret_cast<const char*>(message.data()), message.size()});
  } catch (const std::exception& error) {
    // A message that can't be read is skipped, and the connection stays up.
    log::Warning(std::string("A Socket.IO message can't be read: ") + error.what());
  }
}

void Client::Read(std::string_view message) {
  if (message.empty()) return;
  if (message[0] == open) {
    const Json greeting = Json::Parse(message.substr(1));
    // The server has to ping once per interval. With an interval of 25000 ms and a timeout of
    // 20000 ms, the link is given up after 45 s without a ping.
    longestSilence_ = milliseconds(greeting["pingInterval"].As<std::int32_t>()) +
                      milliseconds(greeting["pingTimeout"].As<std::int32_t>());
    silence_.Once(longestSilence_);
    Send(connect);
  } else if (message[0] == ping) {
    silence_.Once(longestSilence_);
    // A pong repeats the text that came with the ping: "2probe" is answered with "3probe".
    Send(std::string(1, pong).append(message.substr(1)));
  } else if (message[0] == close || message.starts_with(disconnect) || message.starts_with(connectError)) {
    Lose("the server said goodbye");
  } else if (message.starts_with(connect)) {
    // Reset only once the server has accepted the Socket.IO connection. A server that takes links
    // but drops them early is still tried at growing pauses.
    pause_ = shortestPause;
    Tell({"connect", {}});
  } else if (message.starts_with(event)) {
    Tell(ReadEvent(message));
  }
}

void Client::Tell(Event event) {
  // The number is copied on the loop's thread, since `attempt_` may have moved on by the time the
  // event is delivered.
  events_.Post([this, attempt = attempt_, event = std::move(event)] {
    heardAttempt_ = attempt;
    onEvent_(event);
  });
}

void Client::Send(std::string_view message) {
  if (!link_) return;
  if (sleep_.TakeSleep()) return Lose("the computer has slept");
  try {
    link_->Send({reinterpret_cast<const std::uint8_t*>(message.data()), message.size()}, SendType::Reliable);
  } catch (const Error& error) {
    Lose(error.what());
  }
}

void Client::OnLinkClosed(const std::string& reason, bool) { Lose(reason); }

void Client::Lose(const std::string& reason) {
  log::Info("The Socket.IO link to " + target_.host + ":" + std::to_string(target_.port) + " ended: " + reason);
  search_.reset();
  if (link_) link_->Close();
  link_.reset();
  silence_.Stop();
  again_.Once(pause_);
  pause_ = std::min(pause_ * 2, longestPause);
}

}  // namespace veloria::net::socketio
