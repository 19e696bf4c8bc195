#include "Network.h"

#include <boost/asio/ip/udp.hpp>
#include <boost/asio/write.hpp>

#include "net/transport/Stream.h"

namespace veloria {

namespace {

using net::error_code;
using net::Socket;

// Passes on all data between one player's game and the server, in both directions.
struct Relay : std::enable_shared_from_this<Relay> {
  struct Way {
    Socket& from;
    Socket& to;
    std::array<char, 65536> buffer;
  };

  explicit Relay(Socket socket) : near(std::move(socket)), far(near.get_executor()) {}

  // The handlers hold a `shared_ptr` to the relay, and nothing else owns it for long, so it lives
  // exactly as long as an operation is pending.
  void Start(std::uint16_t port) {
    far.async_connect({boost::asio::ip::make_address("127.0.0.1"), port},
                      [self = shared_from_this()](error_code error) {
                        if (error) return self->Close();
                        self->far.set_option(net::tcp::no_delay(true), error);
                        self->Carry(self->there);
                        self->Carry(self->back);
                      });
  }

  void Carry(Way& way) {
    way.from.async_read_some(
        boost::asio::buffer(way.buffer), [self = shared_from_this(), &way](error_code error, std::size_t size) {
          // The end of the stream counts as an error too, so when one side finishes, both
          // directions are closed.
          if (error) return self->Close();
          // Reads on and throws the data away. The sender sees an open connection that takes
          // everything and never brings an answer.
          if (self->isStalled) return self->Carry(way);
          boost::asio::async_write(
              way.to, boost::asio::buffer(way.buffer, size),
              [self, &way](error_code error, std::size_t) { error ? self->Close() : self->Carry(way); });
        });
  }

  void Close() {
    error_code ignored;
    near.close(ignored);
    far.close(ignored);
  }

  bool isStalled = false;
  Socket near;
  Socket far;
  // These refer to the two sockets declared above, so the relay can't be moved.
  Way there{near, far};
  Way back{far, near};
};

// Passes on UDP packets between one player's game and the server. For each port from which the game sends, it opens a
// socket of its own to the server.
struct DatagramRelay : std::enable_shared_from_this<DatagramRelay> {
  using Socket = boost::asio::ip::udp::socket;
  using Endpoint = boost::asio::ip::udp::endpoint;
  struct Far {
    Far(const boost::asio::any_io_executor& executor, Endpoint client) : socket(executor), client(std::move(client)) {}
    Socket socket;
    // Replies go to this address, not to `sender`, which may belong to another packet by then. If
    // a game sends from ports 5000 and 5001, each gets only its own replies.
    const Endpoint client;
    std::array<char, 65536> buffer;
  };

  DatagramRelay(const boost::asio::any_io_executor& executor, const std::string& address, std::uint16_t port)
      : near(executor, Endpoint(boost::asio::ip::make_address(address), port)),
        services(boost::asio::ip::make_address("127.0.0.1"), port) {}

  // Only one receive is pending at a time. `Forward` sends before it returns, so `sender` and
  // `buffer` can be reused for the next packet.
  void Receive() {
    near.async_receive_from(boost::asio::buffer(buffer), sender,
                            [self = shared_from_this()](error_code error, std::size_t size) {
                              // Only a closed socket ends this loop. Other errors concern single
                              // packets, and UDP may lose those anyway.
                              if (!self->near.is_open()) return;
                              if (!error) self->Forward(size);
                              self->Receive();
                            });
  }

  void Forward(std::size_t size) {
    if (isStalled) return;
    // The first packet from a port creates an empty entry, which is filled below. It stays until
    // `Close`.
    std::shared_ptr<Far>& far = ways[sender];
    error_code ignored;
    if (!far) {
      far = std::make_shared<Far>(near.get_executor(), sender);
      // Connecting a UDP socket sends nothing. It fixes the other end, so that `send` needs no
      // address and only packets from the server are received.
      far->socket.connect(services, ignored);
      Return(far);
    }
    far->socket.send(boost::asio::buffer(buffer, size), 0, ignored);
  }

  // Each `Far` has a receive of its own pending, and so it needs its own buffer. The handler holds
  // `far`, which stays alive even after `Close` has cleared the map.
  void Return(const std::shared_ptr<Far>& far) {
    far->socket.async_receive(boost::asio::buffer(far->buffer),
                              [self = shared_from_this(), far](error_code error, std::size_t size) {
                                if (!self->near.is_open() || !far->socket.is_open()) return;
                                error_code ignored;
                                if (!error && !self->isStalled) {
                                  self->near.send_to(boost::asio::buffer(far->buffer, size), far->client, 0, ignored);
                                }
                                self->Return(far);
                              });
  }

  // Closing the sockets is what ends both receiving loops, and with them the references that keep
  // this object alive.
  void Close() {
    error_code ignored;
    near.close(ignored);
    for (const auto& [client, far] : ways) far->socket.close(ignored);
    ways.clear();
  }

  bool isStalled = false;
  Socket near;
  const Endpoint services;
  Endpoint sender;
  std::array<char, 65536> buffer;
  std::map<Endpoint, std::shared_ptr<Far>> ways;
};

}  // namespace

struct Network::Inside {
  void Close() {
    listeners.clear();
    for (const auto& each : relays) {
      if (const auto relay = each.lock()) relay->Close();
    }
    relays.clear();
    for (const auto& relay : datagrams) relay->Close();
    datagrams.clear();
    // Without this, connections accepted after the next `Restore` would start out stalled.
    isStalled = false;
  }

  bool isStalled = false;
  std::vector<std::unique_ptr<net::Listener>> listeners;
  std::vector<std::weak_ptr<Relay>> relays;
  std::vector<std::shared_ptr<DatagramRelay>> datagrams;
};

Network::Network(std::string address, const std::vector<std::uint16_t>& ports)
    : address_(std::move(address)), ports_(ports.begin(), ports.end()), inside_(std::make_unique<Inside>()) {
  Restore();
}

// The listeners' functions use `this`, so they must be gone before the object is.
Network::~Network() { Cut(); }

void Network::Cut() {
  loop_.Run([this] { inside_->Close(); });
}

// The listeners stay open: a game can still connect during a stall, but gets no data.
void Network::Stall() {
  loop_.Run([this] {
    inside_->isStalled = true;
    for (const auto& each : inside_->relays) {
      if (const auto relay = each.lock()) relay->isStalled = true;
    }
    for (const auto& relay : inside_->datagrams) relay->isStalled = true;
  });
}

void Network::Restore() {
  std::exception_ptr failure;
  loop_.Run([&] {
    // A stalled connection has lost bytes from the middle of its stream and can't go on, so the
    // game has to connect anew.
    if (inside_->isStalled) inside_->Close();
    if (!inside_->listeners.empty()) return;
    for (const std::uint16_t port : ports_) {
      // Opens this port for TCP and for UDP. One of the two may fail, because another program may use it, and the
      // server only needs one.
      int refused = 0;
      const auto open = [&](const std::function<void()>& relay) {
        try {
          relay();
        } catch (...) {
          // If TCP is refused but UDP opens, `refused` stays at 1 and the port counts as open.
          // Only when both are refused is the second error kept, to be thrown after the loop has
          // tried the other ports.
          if (++refused == 2) failure = std::current_exception();
        }
      };
      open([&] {
        inside_->listeners.push_back(
            net::ListenForSockets(loop_, {.address = address_, .port = port}, [this, port](Socket socket) {
              const auto relay = std::make_shared<Relay>(std::move(socket));
              // A relay made during a stall must take over the state, because `Stall` only reached
              // those that existed then.
              relay->isStalled = inside_->isStalled;
              std::erase_if(inside_->relays, [](const auto& each) { return each.expired(); });
              inside_->relays.push_back(relay);
              relay->Start(port);
            }));
      });
      open([&] {
        // The constructor binds the port and throws if it is taken, so a refused relay never gets
        // into the list.
        inside_->datagrams.push_back(std::make_shared<DatagramRelay>(loop_.Context().get_executor(), address_, port));
        inside_->datagrams.back()->Receive();
      });
    }
  });
  if (failure) std::rethrow_exception(failure);
}

}  // namespace veloria
