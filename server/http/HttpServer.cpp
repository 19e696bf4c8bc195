#include "server/http/HttpServer.h"

#include <poll.h>
#include <sys/epoll.h>
#include <sys/eventfd.h>

#include <boost/asio/io_context.hpp>
#include <mutex>
#include <thread>

#include "base/Error.h"
#include "server/http/Connection.h"

namespace veloria::server {

namespace {

namespace asio = boost::asio;
using tcp = asio::ip::tcp;

constexpr std::size_t connectionLimit = 1000;
// Enough that a few slow requests hold up nobody else.
constexpr int threadCount = 16;
constexpr std::chrono::milliseconds sweepInterval(1000);

}  // namespace

// One thread lets clients in and the late ones go; the others wait together for whatever any client sends.
class HttpServer::Listener {
 public:
  Listener(const std::string& address, int port, std::chrono::milliseconds patience)
      : patience_(patience), acceptor_(context_), arrivals_(epoll_create1(EPOLL_CLOEXEC)) {
    try {
      const tcp::endpoint endpoint(asio::ip::make_address(address), static_cast<unsigned short>(port));
      acceptor_.open(endpoint.protocol());
      acceptor_.set_option(asio::socket_base::reuse_address(true));
      acceptor_.bind(endpoint);
      acceptor_.listen();
    } catch (const boost::system::system_error& error) {
      throw Error("Cannot listen on " + address + " port " + std::to_string(port) + ": " + error.code().message());
    }
  }

  ~Listener() {
    ending_ = true;
    shutdown(acceptor_.native_handle(), SHUT_RDWR);
    if (!threads_.empty()) threads_.front().join();
    Drop([](const Connection&) { return true; });
    const int end = eventfd(1, EFD_CLOEXEC);
    Watch(EPOLL_CTL_ADD, end, EPOLLIN, nullptr);
    for (std::size_t i = 1; i < threads_.size(); ++i) threads_[i].join();
    close(end);
    close(arrivals_);
  }

  int Port() const { return acceptor_.local_endpoint().port(); }

  void Start(Handler handler) {
    handler_ = std::move(handler);
    threads_.emplace_back([this] { Accept(); });
    for (int i = 0; i < threadCount; ++i) threads_.emplace_back([this] { Serve(); });
  }

 private:
  void Accept() {
    while (!ending_) {
      pollfd door{acceptor_.native_handle(), POLLIN, 0};
      const bool isKnocking = poll(&door, 1, static_cast<int>(std::min(patience_, sweepInterval).count())) > 0;
      Drop([now = Connection::Clock::now()](const Connection& connection) { return connection.IsLate(now); });
      if (!isKnocking || ending_) continue;
      boost::system::error_code error;
      tcp::socket socket = acceptor_.accept(error);
      if (error || !Admit(std::move(socket))) {
        // Out of sockets: some will be free again soon.
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
      }
    }
  }

  bool Admit(tcp::socket socket) {
    boost::system::error_code ignored;
    socket.set_option(tcp::no_delay(true), ignored);
    const std::lock_guard lock(mutex_);
    if (connections_.size() >= connectionLimit) return false;
    auto connection = std::make_unique<Connection>(std::move(socket), handler_, patience_);
    Connection* const key = connection.get();
    connections_.emplace(key, std::move(connection));
    Watch(EPOLL_CTL_ADD, key->Socket(), EPOLLIN | EPOLLONESHOT, key);
    return true;
  }

  // Ends connections; the threads hear of it as if those clients had left.
  void Drop(const std::function<bool(const Connection&)>& isOver) {
    const std::lock_guard lock(mutex_);
    for (const auto& [key, connection] : connections_) {
      if (isOver(*connection)) connection->Shutdown();
    }
  }

  void Serve() {
    while (true) {
      epoll_event arrival;
      if (epoll_wait(arrivals_, &arrival, 1, -1) < 1) continue;
      auto* const connection = static_cast<Connection*>(arrival.data.ptr);
      if (!connection) return;
      if (connection->Continue()) {
        Watch(EPOLL_CTL_MOD, connection->Socket(), EPOLLIN | EPOLLONESHOT, connection);
      } else {
        const std::lock_guard lock(mutex_);
        connections_.erase(connection);
      }
    }
  }

  void Watch(int change, int file, std::uint32_t events, Connection* connection) {
    epoll_event event{.events = events, .data = {.ptr = connection}};
    epoll_ctl(arrivals_, change, file, &event);
  }

  Handler handler_;
  const std::chrono::milliseconds patience_;
  asio::io_context context_;
  tcp::acceptor acceptor_;
  const int arrivals_;
  std::atomic<bool> ending_ = false;
  std::mutex mutex_;
  std::unordered_map<Connection*, std::unique_ptr<Connection>> connections_;
  std::vector<std::thread> threads_;
};

HttpServer::HttpServer(const std::string& address, int port, std::chrono::milliseconds patience)
    : listener_(std::make_unique<Listener>(address, port, patience)) {}
HttpServer::~HttpServer() = default;
int HttpServer::Port() const { return listener_->Port(); }
void HttpServer::Start(Handler handler) { listener_->Start(std::move(handler)); }

}  // namespace veloria::server
