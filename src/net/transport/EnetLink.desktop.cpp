/*
 * Runs connections over ENet and turns ENet's events into calls on a LinkOwner. An EnetSocket owns
 * one ENet host: a client's has a single peer, and a listener's serves all its clients. Serve
 * fetches events, and Handle passes each one to the EnetLink that is registered for its peer. In
 * the other direction, Send frames a message on the caller's thread and posts it to the loop,
 * where Transmit gives it to ENet. Link and socket hold each other by shared pointers until Leave
 * breaks the circle, and the socket closes once it has neither links nor an accept function.
 */
#include "net/transport/EnetLink.h"

#include <arpa/inet.h>
#include <enet/enet.h>

#include <atomic>
#include <boost/asio/io_context.hpp>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <cerrno>
#include <cstring>
#include <unordered_map>

#include "net/transport/DatagramFrame.h"
#include "net/transport/EnetGuard.h"
#include "net/transport/HostSearch.h"

namespace veloria::net {

namespace {

// Reliable messages use channel 1 and the others channel 0. ENet keeps order per channel, so a
// lost packet on one doesn't hold up the other.
constexpr std::size_t channels = 2;
constexpr std::size_t longestMessage = 32 * 1024 * 1024;  // the longest message that a client accepts from a server
constexpr std::chrono::milliseconds lossWindow{1000};
// How long a new client may take to prove that it receives answers, in milliseconds. The time is short, because the
// client already takes up one of the limited places.
constexpr std::uint32_t longestGreeting = 2000;

class EnetLink;

// An ENet socket with all its connections. ENet doesn't support several threads, so only the network loop's thread uses
// it. The socket is served when something arrives, and at intervals to repeat lost packets.
class EnetSocket : public std::enable_shared_from_this<EnetSocket> {
 public:
  EnetSocket(Loop& loop, const ENetAddress* address, std::size_t peers, std::size_t longestMessage)
      : loop(loop), readable_(loop.Context()), pass_(std::make_unique<Timer>(loop, [this] { Serve(); })) {
    // As a static, this initializes ENet once per process, however many sockets are made.
    static const bool isReady = enet_initialize() == 0;
    host_ = isReady ? enet_host_create(address, peers, channels, 0, 0) : nullptr;
    if (!host_) {
      const std::string place = address ? "listen on UDP port " + std::to_string(address->port) : "open a socket";
      throw Error("ENet can't " + place + ": " + std::strerror(errno));
    }
    host_->maximumPacketSize = longestMessage;
    // The descriptor only watches ENet's own socket for arriving data. ENet still owns and closes
    // it, which is why End calls release().
    readable_.assign(host_->socket);
    // Until a configuration arrives, 0 is raised to 20 passes per second, so the socket is served
    // every 1000 / 20 = 50 ms.
    SetInterval(PassInterval(0));
  }
  ~EnetSocket() { End(); }

  void SetInterval(std::chrono::milliseconds interval) { pass_->Every(interval); }
  ENetHost* Host() const { return host_; }
  void Add(ENetPeer* peer, std::shared_ptr<EnetLink> link) { links_[peer] = std::move(link); }
  void Remove(ENetPeer* peer) {
    links_.erase(peer);
    EndIfUnused();
  }
  // Waits until the socket is readable but reads nothing, because ENet does the reading in Serve.
  // One wait reports once, so the handler starts the next. The handler holds the socket alive, and
  // ends the chain when End has cancelled the wait or cleared host_.
  void Wait() {
    readable_.async_wait(asio_descriptor::wait_read, [self = shared_from_this()](boost::system::error_code error) {
      if (error || !self->host_) return;
      self->Serve();
      if (self->host_) self->Wait();
    });
  }
  // Limits how many connections may come from one address. Several players in the same house or company can still play,
  // but a single attacker can't use up all connections.
  void Accept(std::function<std::shared_ptr<EnetLink>(ENetPeer*)> accepted) {
    accept_ = std::move(accepted);
    host_->duplicatePeers = host_->peerCount / 4;
    Guard(*host_);
    greetings_ = std::make_unique<Timer>(loop, [this] { HurryGreetings(); });
    greetings_->Every(std::chrono::milliseconds(500));
    Wait();
  }
  // Existing links go on, and the last one to leave closes the socket. The timer must go first,
  // because HurryGreetings reads host_, which EndIfUnused may destroy.
  void StopAccepting() {
    greetings_.reset();
    accept_ = nullptr;
    EndIfUnused();
  }

  Loop& loop;

 private:
  using asio_descriptor = boost::asio::posix::stream_descriptor;

  // Shortens the time limit of peers that haven't confirmed the server's answer yet. It runs every
  // 500 ms, so it reaches a new peer well before the 2000 ms are over. Take sets the longer limits
  // again once the peer is accepted.
  void HurryGreetings() {
    for (ENetPeer* peer = host_->peers; peer < host_->peers + host_->peerCount; ++peer) {
      if (peer->state == ENET_PEER_STATE_ACKNOWLEDGING_CONNECT) {
        enet_peer_timeout(peer, 32, longestGreeting, longestGreeting);
      }
    }
  }
  void Serve();
  void Handle(const ENetEvent& event);
  // While Serve runs, ENet's host and the current event are still in use, so closing is put off.
  // Serve calls this again at its end.
  void EndIfUnused() {
    if (links_.empty() && !accept_ && !isServing_) End();
  }
  // May be called repeatedly, as host_ is null after the first time. The descriptor gives up the
  // socket before ENet closes it, so it isn't closed twice.
  void End() {
    if (!host_) return;
    pass_->Stop();
    readable_.release();
    enet_host_destroy(std::exchange(host_, nullptr));
  }

  std::function<std::shared_ptr<EnetLink>(ENetPeer*)> accept_;
  ENetHost* host_ = nullptr;
  asio_descriptor readable_;
  std::unique_ptr<Timer> pass_;
  std::unique_ptr<Timer> greetings_;
  // Keeps the links alive while they are connected. ENet uses its peer objects again for later
  // connections, so an entry must be gone before its peer gets a new client.
  std::unordered_map<ENetPeer*, std::shared_ptr<EnetLink>> links_;
  bool isServing_ = false;
};

class EnetLink final : public Link, public std::enable_shared_from_this<EnetLink> {
 public:
  EnetLink(Loop& loop, Framing framing, std::size_t mostWaiting)
      : loop_(loop), framing_(framing), mostWaiting_(mostWaiting) {}

  // Reports every failure here through OnDisconnected, so the owner hears of it as a closed link.
  // The callback can hold a plain `this`, because the link owns search_, and destroying the search
  // cancels it.
  void Connect(const LinkTarget& target, LinkOwner& owner) {
    owner_ = &owner;
    search_ = std::make_unique<HostSearch>(loop_, target.host, [this, port = target.port](const std::string& host) {
      ENetAddress address{.port = port};
      // ENet takes just numeric IPv4 addresses here, so a host that has only an IPv6 address also
      // ends as disconnected.
      if (host.empty() || enet_address_set_host_ip(&address, host.c_str()) != 0) return OnDisconnected();
      try {
        const auto socket = std::make_shared<EnetSocket>(loop_, nullptr, 1, longestMessage);
        ENetPeer* const peer = enet_host_connect(socket->Host(), &address, channels, 0);
        if (!peer) return OnDisconnected();
        // The link must be registered before events are served: Handle resets a connected peer
        // that has no link when there is no accept function.
        Take(socket, peer);
        socket->Wait();
      } catch (const Error&) {
        OnDisconnected();
      }
    });
  }

  // Ties the link to its socket and peer, for clients and servers alike. The link must already
  // belong to a shared pointer, because the socket's map gets a share of it.
  void Take(std::shared_ptr<EnetSocket> socket, ENetPeer* peer) {
    socket_ = std::move(socket);
    peer_ = peer;
    // ENet gives up a peer that leaves packets unconfirmed for 5 s, or for 3 s if the repeats have
    // already reached the limit of 32.
    enet_peer_timeout(peer, 32, 3000, 5000);
    char text[64] = "somebody";
    enet_address_get_host_ip(&peer->address, text, sizeof text);
    name_ = std::string(text) + ":" + std::to_string(peer->address.port);
    socket_->Add(peer, shared_from_this());
  }

  void SetOwner(LinkOwner* owner) { owner_ = owner; }

  // True means that the message is queued, not that it has arrived. The result is false while the
  // link isn't up, and a wrong type or a full queue throws.
  bool Send(std::span<const std::uint8_t> message, SendType type) override {
    if (!isUp_) return false;
    if (type != SendType::Reliable && type != SendType::UnReliable) throw Error("type is out of range");
    Bytes frame = framing_.Wrap(message);
    // Counts the frame, not the bare message. A client may have 33,554,432 bytes waiting: if
    // 33,554,000 wait already, a frame of 432 bytes still fits and one of 433 throws.
    if (waitingBytes_ + frame.size() > mostWaiting_) throw Error("Too many bytes wait to be sent");
    waitingBytes_ += frame.size();
    loop_.Post([self = shared_from_this(), frame = std::move(frame), type] {
      if (self->peer_) self->Transmit(frame, type);
    });
    return true;
  }

  // The owner is cleared first, so it gets no call about a closing that it asked for. The flush
  // sends what ENet holds, because disconnecting at once empties the queues. ENet reports no event
  // for such a disconnect, so Leave has to remove the link here.
  void Close() override {
    owner_ = nullptr;
    isUp_ = false;
    search_.reset();
    if (peer_) {
      enet_host_flush(socket_->Host());
      enet_peer_disconnect_now(peer_, 0);
    }
    Leave();
  }

  bool IsUp() const override { return isUp_; }
  std::string Peer() const override { return name_; }
  std::int64_t PacketsLost() const override { return lost_; }

  void Configure(const RemoteConfigPacket& config) override {
    if (!peer_) return;
    enet_peer_timeout(peer_, config.timeoutLimit, config.timeoutMin, config.timeoutMax);
    enet_peer_ping_interval(peer_, config.pingInterval);
    // The interval belongs to the socket, so on a server this changes it for all clients. A value
    // of 100 gives 10 ms, and 10 is raised to 20 and gives 50 ms.
    socket_->SetInterval(PassInterval(config.loopDelayTime));
  }

  void OnConnected() {
    isUp_ = true;
    lossTimer_ = std::make_unique<Timer>(loop_, [this] { CountLost(); });
    lossTimer_->Every(lossWindow);
    if (owner_) owner_->OnLinkOpened();
  }

  void OnReceived(std::span<const std::uint8_t> message) {
    if (!owner_) return;
    Bytes payload;
    try {
      payload = framing_.Unwrap(message);
    } catch (const Error& error) {
      return owner_->OnLinkGarbage(error.what());
    }
    // Stands outside the `try`, so an Error thrown by the owner isn't taken for a garbled message.
    owner_->OnLinkMessage(payload);
  }

  // Takes the owner out before anything else and calls it last. So it is told at most once, and
  // finds the link already detached if it calls back.
  void OnDisconnected() {
    isUp_ = false;
    LinkOwner* const owner = std::exchange(owner_, nullptr);
    Leave();
    if (owner) owner->OnLinkClosed("closed by the peer or silent", false);
  }

 private:
  void Leave() {
    // The timer must stop before peer_ becomes null, because CountLost reads the peer.
    lossTimer_.reset();
    // The socket's map may hold the last reference to this link, and the link the last one to the
    // socket. These copies keep both alive until Remove has returned.
    const auto self = shared_from_this();
    const auto socket = std::exchange(socket_, nullptr);
    if (ENetPeer* const peer = std::exchange(peer_, nullptr)) socket->Remove(peer);
  }

  void Transmit(const Bytes& frame, SendType type) {
    ENetPacket* const packet = enet_packet_create(frame.data(), frame.size(), ENET_PACKET_FLAG_RELIABLE);
    // ENet deletes the packet when it has arrived or the connection has ended, and then calls `freeCallback`. This
    // subtracts the packet's size from the bytes that are waiting to be sent. The connection's object still exists
    // then.
    packet->userData = this;
    packet->freeCallback = [](ENetPacket* packet) {
      static_cast<EnetLink*>(packet->userData)->waitingBytes_ -= packet->dataLength;
    };
    // ENet applies the size limit for incoming packets also to outgoing ones. So the limit is raised while this packet
    // is sent.
    ENetHost* const host = socket_->Host();
    // Send has refused frames longer than mostWaiting_, so this limit is high enough for whatever
    // gets here.
    const std::size_t longest = std::exchange(host->maximumPacketSize, mostWaiting_);
    // If ENet refuses the packet, it still belongs to the caller. Destroying it also runs the
    // callback, which takes its bytes off the count.
    if (enet_peer_send(peer_, type == SendType::Reliable ? 1 : 0, packet) != 0) enet_packet_destroy(packet);
    host->maximumPacketSize = longest;
    enet_host_flush(host);
  }

  void CountLost() {
    const std::uint32_t count = peer_->packetsLost;
    if (count < lostBefore_) return;
    lost_ = count - lostBefore_;
    lostBefore_ = count;
  }

  Loop& loop_;
  Framing framing_;
  const std::size_t mostWaiting_;
  // Framed bytes from Send until ENet frees their packet, so it includes those sent but not yet
  // confirmed.
  std::atomic<std::size_t> waitingBytes_ = 0;
  LinkOwner* owner_ = nullptr;
  std::unique_ptr<HostSearch> search_;
  std::shared_ptr<EnetSocket> socket_;
  ENetPeer* peer_ = nullptr;
  std::string name_ = "somebody";
  std::atomic<bool> isUp_ = false;
  std::unique_ptr<Timer> lossTimer_;
  std::uint32_t lostBefore_ = 0;
  std::atomic<std::int64_t> lost_ = 0;
};

// Handles events until none is left, without waiting for new ones. The call to ENet also sends and
// repeats packets, so the timer needs this even if nothing has arrived. `self` keeps the socket
// alive if a handler drops the last link.
void EnetSocket::Serve() {
  const auto self = shared_from_this();
  isServing_ = true;
  ENetEvent event;
  while (host_ && enet_host_service(host_, &event, 0) > 0) Handle(event);
  isServing_ = false;
  EndIfUnused();
}

void EnetSocket::Handle(const ENetEvent& event) {
  const auto found = links_.find(event.peer);
  // A copy, because OnDisconnected erases the map's entry while the link is still running.
  auto link = found == links_.end() ? nullptr : found->second;
  switch (event.type) {
    case ENET_EVENT_TYPE_CONNECT:
      // A client's link is there already from Take. On a server this is a new peer, and accept_
      // makes and registers its link, or returns null to refuse it.
      if (!link && accept_) link = accept_(event.peer);
      link ? link->OnConnected() : enet_peer_reset(event.peer);
      break;
    case ENET_EVENT_TYPE_RECEIVE:
      if (link) link->OnReceived({event.packet->data, event.packet->dataLength});
      // The link saw the packet's own memory, so it can be freed only after OnReceived.
      enet_packet_destroy(event.packet);
      break;
    case ENET_EVENT_TYPE_DISCONNECT:
      if (link) link->OnDisconnected();
      break;
    case ENET_EVENT_TYPE_NONE:
      break;
  }
}

class EnetListener final : public Listener {
 public:
  EnetListener(Loop& loop, const ListenOptions& options, Accept accept) {
    ENetAddress address{.port = options.port};
    if (enet_address_set_host_ip(&address, options.address.c_str()) != 0) throw Error("No address: " + options.address);
    socket_ = std::make_shared<EnetSocket>(loop, &address, mostPeers, options.limits.longestMessage);
    // Read back from the host, because with port 0 the system chooses one.
    port_ = socket_->Host()->address.port;
    // The function is stored in the socket itself, so it holds a plain pointer. A shared one would
    // keep the socket alive by its own member.
    socket_->Accept([&loop, socket = socket_.get(), accept = std::move(accept), waiting = options.limits.mostWaiting,
                     isEncrypted = options.isEncrypted, findKey = options.findKey](ENetPeer* peer) {
      const bool isFromHere = ntohl(peer->address.host) >> 24 == 127;
      const Framing framing(isEncrypted, findKey, isFromHere);
      auto link = std::make_shared<EnetLink>(loop, framing, waiting);
      link->Take(socket->shared_from_this(), peer);
      LinkOwner* const owner = accept(link);
      if (!owner) link->Close();
      link->SetOwner(owner);
      return owner ? link : nullptr;
    });
  }
  ~EnetListener() override { socket_->StopAccepting(); }

  std::uint16_t Port() const override { return port_; }

 private:
  std::shared_ptr<EnetSocket> socket_;
  std::uint16_t port_ = 0;
};

}  // namespace

std::shared_ptr<Link> OpenEnetLink(Loop& loop, const LinkTarget& target, LinkOwner& owner) {
  auto link = std::make_shared<EnetLink>(loop, Framing(target.isEncrypted, target.key), longestMessage);
  link->Connect(target, owner);
  return link;
}

std::unique_ptr<Listener> ListenForEnetLinks(Loop& loop, const ListenOptions& options, Accept accept) {
  return std::make_unique<EnetListener>(loop, options, std::move(accept));
}

}  // namespace veloria::net
