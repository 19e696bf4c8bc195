#include "server/http/HttpServer.h"

#include <poll.h>

#include <boost/asio/defer.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/steady_timer.hpp>
#include <csignal>
#include <list>
#include <mutex>
#include <thread>

#include "base/Error.h"
#include "net/transport/Stream.h"
#include "server/http/Connection.h"

namespace veloria::server {

namespace {

namespace asio = boost::asio;
using asio::ip::tcp;
using boost::system::error_code;

constexpr std::size_t mostConnections = 1000;
// The number of threads that answer requests: enough that a few slow requests hold up nobody else.
constexpr int threadCount = 16;
// How many bytes of answers may be on their way to a client. Without this limit, clients who ask for much and read
// nothing would fill far more memory.
constexpr int mostUnread = 256 * 1024;
constexpr std::chrono::milliseconds sweepInterval(1000);

}  // namespace

// Accepts clients, and goes on with each connection whenever its client has sent something or can receive more. Several
// threads do this, but never two of them with the same connection.
class HttpServer::Listener {
 public:
  Listener(const std::string& address, int port, const net::Certificate& own, std::chrono::milliseconds patience)
      : patience_(patience), tls_(own.file.empty() ? nullptr : net::MakeTlsServer(own)) {
    try {
      door_ = tcp::acceptor(context_, {asio::ip::make_address(address), static_cast<std::uint16_t>(port)});
    } catch (const boost::system::system_error& error) {
      throw Error("Cannot listen on " + address + " port " + std::to_string(port) + ": " + error.code().message());
    }
  }

  ~Listener() {
    context_.stop();
    for (std::thread& thread : threads_) thread.join();
  }

  int Port() const { return door_.local_endpoint().port(); }

  void Start(Handler handler) {
    handler_ = std::move(handler);
    Accept();
    Sweep();
    // If a client leaves while the server writes to them, the error is enough, and no signal must end the program.
    sigset_t broken, former;
    sigemptyset(&broken);
    sigaddset(&broken, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &broken, &former);
    for (int i = 0; i < threadCount; ++i) threads_.emplace_back([this] { context_.run(); });
    pthread_sigmask(SIG_SETMASK, &former, nullptr);
  }

 private:
  struct Guest {
    Guest(int socket, Listener& server, bool isFromHere)
        : connection(socket, server.tls_ ? server.tls_->native_handle() : nullptr, isFromHere, server.handler_,
                     server.patience_),
          watch(server.context_) {}
    ~Guest() { StopWatching(); }
    void StopWatching() {
      if (watch.is_open()) watch.release();
    }

    Connection connection;
    // Holds the connection's socket only while nobody handles the connection. So what the client sends at other times
    // wakes no further thread.
    asio::posix::stream_descriptor watch;
    std::list<Guest>::iterator place;
  };

  void Accept() {
    door_.async_accept([this](error_code error, tcp::socket socket) {
      if (!error) {
        Admit(std::move(socket));
      } else {  // too many files are open
        DropLongestIdle();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
      }
      Accept();
    });
  }

  void Admit(tcp::socket socket) {
    error_code error;
    const bool isFromHere = socket.remote_endpoint(error).address().is_loopback();
    socket.set_option(tcp::no_delay(true), error);
    socket.set_option(tcp::socket::send_buffer_size(mostUnread), error);
    if (Count() >= mostConnections) DropLongestIdle();
    const std::lock_guard lock(mutex_);
    const auto place = guests_.emplace(guests_.end(), socket.release(), *this, isFromHere);
    place->place = place;
    Wait(*place, Connection::Waits::ForInput);
  }

  std::size_t Count() {
    const std::lock_guard lock(mutex_);
    return guests_.size();
  }

  void Wait(Guest& guest, Connection::Waits waits) {
    if (waits == Connection::Waits::ForOthers) return asio::defer(context_, [this, &guest] { GoOn(guest); });
    using Watch = asio::posix::stream_descriptor;
    guest.watch.assign(guest.connection.Socket());
    guest.watch.async_wait(waits == Connection::Waits::ForSpace ? Watch::wait_write : Watch::wait_read,
                           [this, &guest](error_code) { GoOn(guest); });
  }

  // Lets a connection read and write until it has to wait again, and removes it when it has ended.
  void GoOn(Guest& guest) {
    guest.StopWatching();
    Connection::Waits waits = guest.connection.Continue();
    while (waits == Connection::Waits::ForInput && HearsMore(guest.connection.Socket())) {
      waits = guest.connection.Continue();
    }
    if (waits != Connection::Waits::Over) return Wait(guest, waits);
    const std::lock_guard lock(mutex_);
    guests_.erase(guest.place);
  }

  // Waits a moment for a client's next request, which often comes as soon as the answer is there. That is faster than
  // to let another thread wait for it. Half of the threads never do this, so that they are free for other clients.
  bool HearsMore(int socket) {
    constexpr int moment = 20;  // in milliseconds
    pollfd client{socket, POLLIN, 0};
    const bool isHeard = ++patientThreads_ <= threadCount / 2 && poll(&client, 1, moment) > 0;
    --patientThreads_;
    return isHeard;
  }

  // Closes the connections whose deadline has passed. They then behave as if the clients had left.
  void Sweep() {
    {
      const std::lock_guard lock(mutex_);
      const auto now = Connection::Clock::now();
      for (Guest& guest : guests_) {
        if (guest.connection.Deadline() <= now) guest.connection.Shutdown();
      }
    }
    sweep_.expires_after(std::min(patience_, sweepInterval));
    sweep_.async_wait([this](error_code) { Sweep(); });
  }

  void DropLongestIdle() {
    const std::lock_guard lock(mutex_);
    const auto idle = std::ranges::min_element(guests_, {}, [](Guest& guest) { return guest.connection.Deadline(); });
    if (idle != guests_.end()) idle->connection.Shutdown();
  }

  Handler handler_;
  const std::chrono::milliseconds patience_;
  const std::shared_ptr<asio::ssl::context> tls_;
  asio::io_context context_;
  tcp::acceptor door_{context_};
  asio::steady_timer sweep_{context_};
  std::atomic<int> patientThreads_ = 0;
  std::mutex mutex_;
  std::list<Guest> guests_;
  std::vector<std::thread> threads_;
};

HttpServer::HttpServer(const std::string& address, int port, const net::Certificate& own,
                       std::chrono::milliseconds patience)
    : listener_(std::make_unique<Listener>(address, port, own, patience)) {}
HttpServer::~HttpServer() = default;
int HttpServer::Port() const { return listener_->Port(); }
void HttpServer::Start(Handler handler) { listener_->Start(std::move(handler)); }

}  // namespace veloria::server
