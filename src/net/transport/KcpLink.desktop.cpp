/*
 * Runs connections over UDP, where each datagram's first byte says whether the rest goes through
 * Kcp or straight to the receiver. KcpSocket finds the KcpLink by the sender's address and passes
 * the datagram on. A client says Handshake after Take, the server answers with the same, and each
 * side is up when it hears the other's. A timer has each link repeat lost parts, send pings and
 * end itself after silence. Link and socket hold each other until Leave, and the socket closes
 * once it has neither links nor an accept function.
 */
#include "net/transport/KcpLink.h"

#include <array>
#include <atomic>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/udp.hpp>

#include "net/transport/DatagramFrame.h"
#include "net/transport/EnetLink.h"
#include "net/transport/HostSearch.h"
#include "net/transport/Kcp.h"

namespace veloria::net {

namespace {

using boost::asio::ip::udp;
using boost::system::error_code;
using std::chrono::milliseconds;

enum Channel : std::uint8_t { ReliableChannel = 1, UnreliableChannel = 2 };
// The first byte of each message inside the reliable channel. Unreliable datagrams carry no kind,
// just the frame.
enum Kind : std::uint8_t { Handshake = 1, Ping = 2, Data = 3, Farewell = 4 };

constexpr std::uint32_t pingInterval = 1000;
constexpr std::uint32_t longestSilence = 5000;
// One byte goes to the Kind: 127 * 1175 - 1 = 149,224 bytes.
constexpr std::size_t longestReliable = Kcp::longestMessage - 1;
constexpr std::size_t longestUnreliable = Kcp::longestDatagram;

// The count starts again at 0 after about 49.7 days. Unsigned differences such as now - heardAt_
// stay right across that point, but comparing two times directly would not.
std::uint32_t Now() {
  const auto now = Clock::now().time_since_epoch();
  return static_cast<std::uint32_t>(std::chrono::duration_cast<milliseconds>(now).count());
}

class KcpLink;

// A UDP socket with all its KCP connections: one for a client, many for a server. Must be used on the network loop's
// thread.
class KcpSocket : public std::enable_shared_from_this<KcpSocket> {
 public:
  KcpSocket(Loop& loop, const udp::endpoint& place) : socket_(loop.Context()), pass_(loop, [this] { Pass(); }) {
    try {
      socket_.open(place.protocol());
      // Without this, a full send buffer could make send_to stop the whole network loop.
      socket_.non_blocking(true);
      socket_.bind(place);
    } catch (const boost::system::system_error& error) {
      throw Error("KCP can't use UDP port " + std::to_string(place.port()) + ": " + error.what());
    }
    SetInterval(PassInterval(0));
  }

  std::uint16_t Port() const { return socket_.local_endpoint().port(); }
  void SetInterval(milliseconds interval) { pass_.Every(interval); }
  void SendTo(const udp::endpoint& peer, Channel channel, std::span<const std::uint8_t> bytes) {
    // Both buffers leave as one datagram, so the channel byte needs no copy of the data.
    const std::array parts = {boost::asio::const_buffer(&channel, 1),
                              boost::asio::const_buffer(bytes.data(), bytes.size())};
    error_code ignored;  // errors while sending are ignored, because a UDP packet can also get lost without one
    socket_.send_to(parts, peer, 0, ignored);
  }
  void Add(const udp::endpoint& peer, std::shared_ptr<KcpLink> link) { links_[peer] = std::move(link); }
  void Remove(const udp::endpoint& peer) {
    links_.erase(peer);
    CloseIfUnused();
  }
  void StopAccepting() {
    accept = nullptr;
    CloseIfUnused();
  }
  void Read();

  // Unset for a client. While it is set, the socket stays open even without links.
  std::function<std::shared_ptr<KcpLink>(const udp::endpoint&)> accept;

 private:
  void Pass();
  void Handle(std::span<const std::uint8_t> datagram);
  // How many connections come from this address, so that no attacker can use up all of them.
  std::size_t CountFrom(const boost::asio::ip::address& address) const {
    // The map is sorted by address and then by port, so all connections of one address lie side by
    // side, between its ports 0 and 65535.
    return std::distance(links_.lower_bound({address, 0}), links_.upper_bound({address, 0xFFFF}));
  }
  // Closing also cancels the receive that is under way. Its handler then finds the socket closed
  // and doesn't start another.
  void CloseIfUnused() {
    if (!links_.empty() || accept) return;
    pass_.Stop();
    error_code ignored;
    socket_.close(ignored);
  }

  udp::socket socket_;
  Timer pass_;
  std::map<udp::endpoint, std::shared_ptr<KcpLink>> links_;
  // The pending receive writes to this and to datagram_, so just one may be under way at a time.
  // Handle must be done with both before Read is called again.
  udp::endpoint sender_;
  std::array<std::uint8_t, 2048> datagram_;
};

class KcpLink final : public Link, public std::enable_shared_from_this<KcpLink> {
 public:
  KcpLink(Loop& loop, Framing framing, std::size_t mostWaiting)
      : loop_(loop),
        framing_(framing),
        mostWaiting_(mostWaiting),
        kcp_([this](std::span<const std::uint8_t> bytes) { socket_->SendTo(place_, ReliableChannel, bytes); }) {}

  void Connect(const LinkTarget& target, LinkOwner& owner) {
    owner_ = &owner;
    search_ = std::make_unique<HostSearch>(loop_, target.host, [this, port = target.port](const std::string& host) {
      if (host.empty()) return End("unknown host");
      const udp::endpoint place(boost::asio::ip::make_address(host), port);
      try {
        // Port 0 lets the system choose one. The protocol follows the found address, so IPv6 works
        // here as well.
        const auto socket = std::make_shared<KcpSocket>(loop_, udp::endpoint(place.protocol(), 0));
        Take(socket, place);
        socket->Read();
      } catch (const Error& error) {
        return End(error.what());
      }
      Say(Handshake);
    });
  }

  // Registers the link under the peer's address, and starts both clocks. So a client whose server
  // doesn't answer ends after the same 5 s as a connection that falls silent.
  void Take(std::shared_ptr<KcpSocket> socket, const udp::endpoint& place) {
    socket_ = std::move(socket);
    place_ = place;
    name_ = place.address().to_string() + ":" + std::to_string(place.port());
    heardAt_ = pingedAt_ = Now();
    socket_->Add(place, shared_from_this());
  }

  void SetOwner(LinkOwner* owner) { owner_ = owner; }

  bool Send(std::span<const std::uint8_t> message, SendType type) override {
    if (!isUp_ || (type != SendType::Reliable && type != SendType::UnReliable)) return false;
    Bytes frame = framing_.Wrap(message);
    const bool isReliable = type == SendType::Reliable;
    const std::size_t longest = isReliable ? longestReliable : longestUnreliable;
    if (frame.size() > longest) {
      throw Error(std::string("Failed to send ") + (isReliable ? "reliable" : "unreliable") + " message of size " +
                  std::to_string(frame.size()) + " because it's larger than " +
                  (isReliable ? "ReliableMaxMessageSize=" : "UnreliableMaxMessageSize=") + std::to_string(longest));
    }
    // Unreliable frames go straight to the socket and don't wait, so this limit doesn't concern
    // them.
    if (isReliable && waitingBytes_ + frame.size() > mostWaiting_) throw Error("Too many bytes wait to be sent");
    loop_.Post([self = shared_from_this(), frame = std::move(frame), isReliable] {
      if (!self->socket_) return;
      isReliable ? self->Say(Data, frame) : self->socket_->SendTo(self->place_, UnreliableChannel, frame);
    });
    return true;
  }

  // The Farewell isn't repeated, because the link leaves its socket at once. If it gets lost, the
  // other side ends the connection after the silence limit.
  void Close() override {
    owner_ = nullptr;
    search_.reset();
    if (socket_) Say(Farewell);
    Leave();
  }

  bool IsUp() const override { return isUp_; }
  std::string Peer() const override { return name_; }
  void Configure(const RemoteConfigPacket& config) override {
    if (socket_) socket_->SetInterval(PassInterval(config.loopDelayTime));
  }

  // The datagram must have at least the channel byte. `self` keeps the link alive, because a
  // Farewell or a call to the owner may remove it from the socket.
  void Receive(std::span<const std::uint8_t> datagram) {
    const auto self = shared_from_this();
    const std::uint8_t channel = datagram.front();
    const auto body = datagram.subspan(1);
    if (channel == UnreliableChannel) {
      heardAt_ = Now();
      if (isUp_) Deliver(body);
      return;
    }
    if (channel != ReliableChannel || !kcp_.Input(body, Now())) return;
    // Checked again for each message, because the one before may have ended the link.
    while (socket_) {
      const auto message = kcp_.Receive();
      if (!message) break;
      if (!message->empty()) Hear(static_cast<Kind>(message->front()), std::span(*message).subspan(1));
    }
    // Confirms at once what has arrived, instead of at the next pass, so the sender measures a
    // shorter round trip.
    if (socket_) kcp_.Flush(Now());
  }

  void Pass() {
    if (!socket_) return;
    const std::uint32_t now = Now();
    // Bare confirmations don't renew heardAt_. It takes a whole message or an unreliable datagram,
    // and on a quiet link the pings provide these.
    if (now - heardAt_ > longestSilence || kcp_.IsDead()) return End("silent");
    if (isUp_ && now - pingedAt_ >= pingInterval) {
      pingedAt_ = now;
      // Say flushes too, so the steps below aren't needed on this pass.
      return Say(Ping);
    }
    kcp_.Flush(now);
    waitingBytes_ = kcp_.WaitingBytes();
  }

 private:
  void Say(Kind kind, const Bytes& data = {}) {
    Bytes message = {kind};
    message.insert(message.end(), data.begin(), data.end());
    kcp_.Send(message);
    kcp_.Flush(Now());
    waitingBytes_ = kcp_.WaitingBytes();
  }

  // A Ping has no effect beyond renewing heardAt_. Data before the handshake and a second
  // Handshake are ignored.
  void Hear(Kind kind, std::span<const std::uint8_t> data) {
    heardAt_ = Now();
    if (kind == Farewell) return End("closed by the peer");
    if (kind == Data && isUp_) return Deliver(data);
    if (kind != Handshake || isUp_) return;
    // The answer goes out before the owner is told, so it comes ahead of anything that the owner
    // sends from OnLinkOpened.
    if (isServer_) Say(Handshake);
    isUp_ = true;
    if (owner_) owner_->OnLinkOpened();
  }

  void Deliver(std::span<const std::uint8_t> message) {
    Bytes payload;
    try {
      payload = framing_.Unwrap(message);
    } catch (const Error& error) {
      if (owner_) owner_->OnLinkGarbage(error.what());
      return;
    }
    if (owner_) owner_->OnLinkMessage(payload);
  }

  // The owner is taken out first and called last, so it is told at most once and finds the link
  // already detached.
  void End(const std::string& reason) {
    const auto self = shared_from_this();
    LinkOwner* const owner = std::exchange(owner_, nullptr);
    Leave();
    if (owner) owner->OnLinkClosed(reason, false);
  }

  void Leave() {
    isUp_ = false;
    // The socket's map may hold the last reference to this link, so this copy keeps it alive until
    // Remove has returned.
    const auto self = shared_from_this();
    if (const auto socket = std::exchange(socket_, nullptr)) socket->Remove(place_);
  }

  friend class KcpListener;

  Loop& loop_;
  Framing framing_;
  const std::size_t mostWaiting_;
  bool isServer_ = false;
  LinkOwner* owner_ = nullptr;
  std::unique_ptr<HostSearch> search_;
  std::shared_ptr<KcpSocket> socket_;
  udp::endpoint place_;
  std::string name_ = "somebody";
  Kcp kcp_;
  // Taken from Kcp, which counts whole parts: a waiting message of 10 bytes counts as 1175. It is
  // atomic because Send reads it on the caller's thread, while the loop's thread writes it.
  std::atomic<std::size_t> waitingBytes_ = 0;
  std::atomic<bool> isUp_ = false;
  std::uint32_t heardAt_ = 0;
  std::uint32_t pingedAt_ = 0;
};

void KcpSocket::Read() {
  socket_.async_receive_from(boost::asio::buffer(datagram_), sender_,
                             [self = shared_from_this()](error_code error, std::size_t size) {
                               if (!self->socket_.is_open()) return;
                               // Ignores errors while receiving, such as that the other side can't be reached. If
                               // nothing arrives any more, the connection is closed after some time anyway.
                               if (!error && size > 0) self->Handle({self->datagram_.data(), size});
                               // Asked again, because handling the datagram may have removed the
                               // last link and closed the socket.
                               if (self->socket_.is_open()) self->Read();
                             });
}

void KcpSocket::Handle(std::span<const std::uint8_t> datagram) {
  auto found = links_.find(sender_);
  if (found == links_.end()) {
    // A packet from an unknown address creates a new connection only if it is a correct first packet of the KCP
    // protocol.
    constexpr std::size_t size = 1 + Kcp::headerSize + 1;
    // After the channel byte, the header starts at index 1. So index 5 is the command, where 81 is
    // Push, 13 is the lowest byte of the part number, and 25 is the first data byte, which holds
    // the Kind.
    const bool isGreeting = datagram.size() >= size && datagram[0] == ReliableChannel && datagram[5] == 81 &&
                            datagram[13] == 0 && datagram[size - 1] == Handshake;
    if (!accept || !isGreeting || links_.size() >= mostPeers || CountFrom(sender_.address()) >= mostPeers / 4) return;
    // accept registers the new link, and the same datagram then goes to it, so that its Handshake
    // is answered at once.
    if (const auto link = accept(sender_)) link->Receive(datagram);
    return;
  }
  // A copy, because Receive may erase the map's entry while the link is still running.
  const auto link = found->second;
  link->Receive(datagram);
}

// Goes through a copy of the links, because a silent one removes itself from the map during its
// pass. `self` keeps the socket alive if that was the last one.
void KcpSocket::Pass() {
  const auto self = shared_from_this();
  std::vector<std::shared_ptr<KcpLink>> links;
  for (const auto& [place, link] : links_) links.push_back(link);
  for (const auto& link : links) link->Pass();
}

class KcpListener final : public Listener {
 public:
  KcpListener(Loop& loop, const ListenOptions& options, Accept accept)
      : socket_(std::make_shared<KcpSocket>(
            loop, udp::endpoint(boost::asio::ip::make_address(options.address), options.port))),
        port_(socket_->Port()) {
    // The function is stored in the socket itself, so it holds a plain pointer. A shared one would
    // form a circle that keeps the socket alive.
    socket_->accept = [&loop, socket = socket_.get(), accept = std::move(accept), waiting = options.limits.mostWaiting,
                       isEncrypted = options.isEncrypted, findKey = options.findKey](const udp::endpoint& place) {
      const Framing framing(isEncrypted, findKey, place.address().is_loopback());
      auto link = std::make_shared<KcpLink>(loop, framing, waiting);
      link->isServer_ = true;
      // Done before the owner is asked, so that a refusal can go through Close, which sends a
      // Farewell and removes the link again.
      link->Take(socket->shared_from_this(), place);
      LinkOwner* const owner = accept(link);
      if (!owner) link->Close();
      link->SetOwner(owner);
      return owner ? link : nullptr;
    };
    socket_->Read();
  }
  // Clients that are already connected stay so, and the last of them to leave closes the socket.
  ~KcpListener() override { socket_->StopAccepting(); }

  std::uint16_t Port() const override { return port_; }

 private:
  std::shared_ptr<KcpSocket> socket_;
  std::uint16_t port_;
};

}  // namespace

std::shared_ptr<Link> OpenKcpLink(Loop& loop, const LinkTarget& target, LinkOwner& owner) {
  // At most 4 MiB, or 4,194,304 bytes, may wait to be sent, about 3569 full parts.
  auto link = std::make_shared<KcpLink>(loop, Framing(target.isEncrypted, target.key), std::size_t{4} * 1024 * 1024);
  link->Connect(target, owner);
  return link;
}

std::unique_ptr<Listener> ListenForKcpLinks(Loop& loop, const ListenOptions& options, Accept accept) {
  return std::make_unique<KcpListener>(loop, options, std::move(accept));
}

}  // namespace veloria::net
