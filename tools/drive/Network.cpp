#include "Network.h"

#include <boost/asio/write.hpp>

#include "net/transport/Stream.h"

namespace veloria {

namespace {

using net::error_code;
using net::Socket;

// A connection and the one that goes on to the services, each told what the other says.
struct Relay : std::enable_shared_from_this<Relay> {
  struct Way {
    Socket& from;
    Socket& to;
    std::array<char, 65536> buffer;
  };

  explicit Relay(Socket socket) : near(std::move(socket)), far(near.get_executor()) {}

  // `Relay` must be owned by a `shared_ptr`, because each pending operation holds one. That alone
  // keeps it alive once the listener's function has returned.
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
          if (error) return self->Close();
          // The next read starts only after everything is written, so the buffer isn't
          // overwritten, and a slow receiver slows the sender.
          boost::asio::async_write(
              way.to, boost::asio::buffer(way.buffer, size),
              [self, &way](error_code error, std::size_t) { error ? self->Close() : self->Carry(way); });
        });
  }

  // May run more than once, as both directions fail when the sockets close. Errors are ignored for
  // this reason.
  void Close() {
    error_code ignored;
    near.close(ignored);
    far.close(ignored);
  }

  Socket near;
  Socket far;
  // The ways refer to the sockets above, so a `Relay` must stay where it was made.
  Way there{near, far};
  Way back{far, near};
};

}  // namespace

struct Network::Inside {
  std::vector<std::unique_ptr<net::Listener>> listeners;
  // Weak, so that a relay disappears when its connection ends.
  std::vector<std::weak_ptr<Relay>> relays;
};

Network::Network(std::string address, std::vector<std::uint16_t> ports)
    : address_(std::move(address)), ports_(std::move(ports)), inside_(std::make_unique<Inside>()) {
  Restore();
}

Network::~Network() { Cut(); }

void Network::Cut() {
  loop_.Run([this] {
    inside_->listeners.clear();
    for (const auto& each : inside_->relays) {
      if (const auto relay = each.lock()) relay->Close();
    }
    inside_->relays.clear();
  });
}

void Network::Restore() {
  std::exception_ptr failure;
  loop_.Run([&] {
    // Calling this while the ports are open changes nothing.
    if (!inside_->listeners.empty()) return;
    try {
      for (const std::uint16_t port : ports_) {
        inside_->listeners.push_back(
            net::ListenForSockets(loop_, {.address = address_, .port = port}, [this, port](Socket socket) {
              const auto relay = std::make_shared<Relay>(std::move(socket));
              std::erase_if(inside_->relays, [](const auto& each) { return each.expired(); });
              inside_->relays.push_back(relay);
              relay->Start(port);
            }));
      }
    } catch (...) {
      // Carries the exception out of the loop to the caller.
      failure = std::current_exception();
    }
  });
  if (failure) std::rethrow_exception(failure);
}

}  // namespace veloria
