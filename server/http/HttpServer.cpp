#include "server/http/HttpServer.h"

#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/epoll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <cstring>
#include <mutex>
#include <thread>

#include "base/Error.h"
#include "server/http/Connection.h"

namespace veloria::server {

namespace {

constexpr std::size_t mostConnections = 1000;
// The number of threads that answer requests: enough that a few slow requests hold up nobody else.
constexpr int threadCount = 16;
// How many bytes of answers may be on their way to a client. Without this limit, clients who ask for much and read
// nothing would fill far more memory.
constexpr int mostUnread = 256 * 1024;
constexpr std::chrono::milliseconds sweepInterval(1000);

// Opens a port. Throws Error when that fails.
int Listen(const std::string& address, int port) {
  const auto fail = [&](const char* reason) {
    throw Error("Cannot listen on " + address + " port " + std::to_string(port) + ": " + reason);
  };
  const addrinfo wanted{.ai_flags = AI_NUMERICHOST | AI_PASSIVE, .ai_socktype = SOCK_STREAM};
  addrinfo* place = nullptr;
  const int unknown = getaddrinfo(address.c_str(), std::to_string(port).c_str(), &wanted, &place);
  if (unknown != 0) fail(gai_strerror(unknown));
  const std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> owned(place, freeaddrinfo);
  const int door = socket(place->ai_family, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
  const int yes = 1;
  setsockopt(door, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  if (bind(door, place->ai_addr, place->ai_addrlen) != 0 || listen(door, SOMAXCONN) != 0) {
    const int reason = errno;
    close(door);
    fail(std::strerror(reason));
  }
  return door;
}

}  // namespace

// Accepts clients and watches all connections. One thread accepts clients and closes connections whose time is over;
// the others wait together until any client sends something, or can receive more.
class HttpServer::Listener {
 public:
  Listener(const std::string& address, int port, std::chrono::milliseconds patience)
      : patience_(patience), door_(Listen(address, port)), arrivals_(epoll_create1(EPOLL_CLOEXEC)) {}

  ~Listener() {
    ending_ = true;
    shutdown(door_, SHUT_RDWR);
    if (!threads_.empty()) threads_.front().join();
    close(door_);
    Drop(Connection::Clock::time_point::max());
    const int end = eventfd(1, EFD_CLOEXEC);
    Watch(EPOLL_CTL_ADD, end, EPOLLIN, nullptr);
    for (std::size_t i = 1; i < threads_.size(); ++i) threads_[i].join();
    close(end);
    close(arrivals_);
  }

  int Port() const {
    sockaddr_storage place{};
    socklen_t size = sizeof place;
    getsockname(door_, reinterpret_cast<sockaddr*>(&place), &size);
    // Reads the port number in the same way for IPv4 and IPv6, since it has the same position in both kinds of
    // addresses.
    return ntohs(reinterpret_cast<const sockaddr_in&>(place).sin_port);
  }

  void Start(Handler handler) {
    handler_ = std::move(handler);
    threads_.emplace_back([this] { Accept(); });
    for (int i = 0; i < threadCount; ++i) threads_.emplace_back([this] { Serve(); });
  }

 private:
  void Accept() {
    while (!ending_) {
      pollfd knock{door_, POLLIN, 0};
      const bool isKnocking = poll(&knock, 1, static_cast<int>(std::min(patience_, sweepInterval).count())) > 0;
      Drop(Connection::Clock::now());
      if (!isKnocking || ending_) continue;
      const int socket = accept4(door_, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
      if (socket >= 0) {
        Admit(socket);
      } else if (errno == EMFILE || errno == ENFILE) {
        DropLongestIdle();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
      }
    }
  }

  void Admit(int socket) {
    const int yes = 1;
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    setsockopt(socket, SOL_SOCKET, SO_SNDBUF, &mostUnread, sizeof mostUnread);
    if (Count() >= mostConnections) DropLongestIdle();
    const std::lock_guard lock(mutex_);
    auto connection = std::make_unique<Connection>(socket, handler_, patience_);
    Connection* const key = connection.get();
    connections_.emplace(key, std::move(connection));
    Watch(EPOLL_CTL_ADD, socket, EPOLLIN | EPOLLONESHOT, key);
  }

  std::size_t Count() {
    const std::lock_guard lock(mutex_);
    return connections_.size();
  }

  // Closes the connections whose deadline has passed. The threads that serve them then behave as if the clients had
  // left.
  void Drop(Connection::Clock::time_point now) {
    const std::lock_guard lock(mutex_);
    for (const auto& [key, connection] : connections_) {
      if (connection->Deadline() <= now) connection->Shutdown();
    }
  }

  void DropLongestIdle() {
    const std::lock_guard lock(mutex_);
    const auto idle = std::ranges::min_element(connections_, {}, [](auto& entry) { return entry.first->Deadline(); });
    if (idle != connections_.end()) idle->first->Shutdown();
  }

  void Serve() {
    while (true) {
      epoll_event arrival;
      if (epoll_wait(arrivals_, &arrival, 1, -1) < 1) continue;
      auto* const connection = static_cast<Connection*>(arrival.data.ptr);
      if (!connection) return;
      if (GoOn(*connection)) continue;
      const std::lock_guard lock(mutex_);
      connections_.erase(connection);
    }
  }

  // Lets a connection read and write until it has to wait again; false when the connection has ended.
  bool GoOn(Connection& connection) {
    const std::lock_guard turn(connection.turn);
    const Connection::Waits waits = connection.Continue();
    if (waits == Connection::Waits::Over) return false;
    const bool isFull = waits == Connection::Waits::ForSpace;
    Watch(EPOLL_CTL_MOD, connection.Socket(), (isFull ? EPOLLOUT : EPOLLIN) | EPOLLONESHOT, &connection);
    return true;
  }

  void Watch(int change, int file, std::uint32_t events, Connection* connection) {
    epoll_event event{.events = events, .data = {.ptr = connection}};
    epoll_ctl(arrivals_, change, file, &event);
  }

  Handler handler_;
  const std::chrono::milliseconds patience_;
  const int door_;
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
