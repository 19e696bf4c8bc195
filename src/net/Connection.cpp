#include "net/Connection.h"

namespace veloria::net {

using std::chrono::milliseconds;

// The differences between connections over different protocols, such as TCP and ENet, including their names in the log.
struct Connection::Family {
  const char* className;
  const char* name;
  bool isStream = false;  // whether the connection is a byte stream: TCP or WebSocket, with or without encryption
  bool isWebSocket = false;
};

namespace {

constexpr milliseconds longestConnect{10000};
constexpr milliseconds reportPause{1000};

std::string TimedOut(milliseconds time) { return "Connection TimedOut After " + std::to_string(time.count()) + " ms "; }

}  // namespace

Connection::Connection(Loop& loop, LinkTarget target, const LogUtil& logUtil, ConnectionOwner& owner)
    : loop_(loop),
      target_(std::move(target)),
      family_([&]() -> const Family& {
        static constexpr Family tcp{.className = "TcpConnection", .name = "TCP", .isStream = true};
        static constexpr Family webSocket{
            .className = "WebsocketConnection", .name = "Websocket", .isStream = true, .isWebSocket = true};
        static constexpr Family enet{.className = "EnetConnection", .name = "Enet"};
        static constexpr Family kcp{.className = "KcpConnection", .name = "KCP"};
        switch (target_.protocol) {
          case ConnectionProtocol::Tcp:
          case ConnectionProtocol::TcpSecure:
            return tcp;
          case ConnectionProtocol::WebSocket:
          case ConnectionProtocol::WebSocketSecure:
            return webSocket;
          case ConnectionProtocol::Enet:
            return enet;
          case ConnectionProtocol::Kcp:
            return kcp;
        }
        throw Error("connectionProtocol is out of range: " + std::to_string(static_cast<int>(target_.protocol)));
      }()),
      logUtil_(logUtil),
      owner_(owner),
      guard_(loop, [this] { ReportLater(Clock::now(), TimedOut(longestConnect)); }),
      report_(loop, [this] {
        Drop();
        owner_.OnConnectionError(std::exchange(error_, {}));
      }) {}

void Connection::Init() {
  Drop();
  begun_ = Clock::now();
  logUtil_.LogNormal(family_.className, "Init", std::string("Connecting to ") + family_.name + " Edge...");
  if (family_.isStream) guard_.Once(longestConnect);
  if (!family_.isStream) return Open(target_.host);
  // TCP and WebSocket need a numeric address. So the host's name is looked up before each attempt to connect, because
  // its address may have changed.
  search_ = std::make_unique<HostSearch>(loop_, target_.host, [this](const std::string& number) { Open(number); });
}

void Connection::Open(const std::string& host) {
  try {
    if (host.empty()) throw Error("unknown host " + target_.host);
    LinkTarget target = target_;
    target.host = host;
    auto link = OpenLink(loop_, target, *this);
    std::scoped_lock lock(mutex_);
    link_ = std::move(link);
  } catch (const Error& error) {
    guard_.Stop();
    logUtil_.LogError(family_.className, "Init", error.what());
    ReportLater(begun_ + reportPause, TimedOut(reportPause));
  }
}

void Connection::Stop() {
  Drop();
  logUtil_.LogNormal(family_.className, "Stop", std::string(family_.name) + " Connection Closed");
}

void Connection::Drop() {
  guard_.Stop();
  report_.Stop();
  search_.reset();
  isOpen_ = false;
  ++attempt_;
  std::shared_ptr<Link> link;
  {
    std::scoped_lock lock(mutex_);
    link = std::exchange(link_, nullptr);
  }
  if (link) link->Close();
}

bool Connection::Send(Envelope& envelope, SendType type) {
  if (!IsConnected(envelope.action)) return false;
  if (!family_.isStream) envelope.sendType = type;
  const auto link = CurrentLink();
  try {
    return link && link->Send(Encode(envelope), type);
  } catch (const Error& error) {
    logUtil_.LogError(family_.className, "Send", error.what());
    return false;
  }
}

bool Connection::IsConnected(OutgoingPacketActions action) const {
  if (action != OutgoingPacketActions::ConnectWithRemoteConfig && !IsReady(attempt_)) return false;
  const auto link = CurrentLink();
  return link && link->IsUp();
}

bool Connection::IsConnected() const { return IsConnected(OutgoingPacketActions::Mirror); }

std::int64_t Connection::GetPacketLost() const {
  const auto link = CurrentLink();
  return link ? link->PacketsLost() : -1;
}

void Connection::ConfigPeer(const RemoteConfigPacket& config) {
  if (const auto link = CurrentLink()) link->Configure(config);
}

void Connection::OnLinkOpened() {
  guard_.Stop();
  isOpen_ = true;
  logUtil_.LogNormal(family_.className, "OnConnect", std::string(family_.name) + " Connection Opened");
  owner_.OnConnectionOpened();
}

void Connection::OnLinkMessage(std::span<const std::uint8_t> message) {
  auto envelope = Decode<Envelope>(message);
  if (envelope) owner_.OnPacketReceived(std::move(*envelope));
}

// Logs a message that can't be read. The connection stays open, because the next messages may be readable.
void Connection::OnLinkGarbage(const std::string& error) {
  logUtil_.LogError(family_.className, "OnPacketReceived", "READ_PACKET ERR : " + error);
}

void Connection::OnLinkClosed(const std::string& reason, bool isClean) {
  guard_.Stop();
  logUtil_.LogNormal(family_.className, "OnClose", reason);
  // If the server refuses the connection at once, reports this only after a pause. Otherwise the next attempt would
  // follow immediately, and so on without end.
  const auto soonest = std::max(isOpen_ ? Clock::now() : begun_ + reportPause, Clock::now());
  if (!family_.isStream) return ReportLater(soonest, "Client Disconnected");
  if (!isOpen_) return ReportLater(soonest, family_.isWebSocket ? TimedOut(reportPause) : "Closed Normally");
  // A WebSocket connection that the server has closed properly isn't reported as lost here. It is noticed soon, because
  // the pings get no more answers.
  if (family_.isWebSocket && isClean) return;
  ReportLater(Clock::now() + reportPause, family_.isWebSocket ? reason : "Closed Normally");
}

void Connection::ReportLater(Clock::time_point due, std::string error) {
  error_ = std::move(error);
  report_.Once(std::chrono::ceil<milliseconds>(due - Clock::now()));
}

std::shared_ptr<Link> Connection::CurrentLink() const {
  std::scoped_lock lock(mutex_);
  return link_;
}

}  // namespace veloria::net
