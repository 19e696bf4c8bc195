#include "server/http/HttpServer.h"

#include <mutex>
#include <thread>

#include "base/Error.h"
#include "base/LastingFault.h"
#include "server/http/Connection.h"

namespace veloria::server {

namespace {

namespace asio = net::asio;
using net::error_code;
using net::tcp;

constexpr std::size_t mostConnections = 1000;
// How many bytes of answers may be on their way to a client. Without this limit, clients who ask for much and read
// nothing would fill far more memory.
constexpr int mostUnread = 256 * 1024;
constexpr std::chrono::milliseconds sweepInterval(1000);

}  // namespace

// Accepts clients, and closes connections whose time is over. Several threads serve all connections, but never two of
// them the same one.
class HttpServer::Listener {
 public:
  Listener(const std::string& address, int port, const net::Certificate& own, std::chrono::milliseconds patience,
           const std::string& key)
      : patience_(patience), key_(key), tls_(own.file.empty() ? nullptr : net::MakeTlsServer(own)) {
    try {
      door_ = net::Acceptor(*context_, {asio::ip::make_address(address), static_cast<std::uint16_t>(port)});
    } catch (const boost::system::system_error& error) {
      throw Error("Cannot listen on " + address + " port " + std::to_string(port) + ": " + error.code().message());
    }
  }

  ~Listener() {
    context_->stop();
    for (std::thread& thread : threads_) thread.join();
  }

  int Port() const { return door_.local_endpoint().port(); }

  void Start(Handler handler, bool isForNeighbours) {
    handler_ = std::move(handler);
    isForNeighbours_ = isForNeighbours;
    Accept();
    Sweep();
    for (int i = 0; i < threadCount; ++i) threads_.emplace_back([this] { Serve(); });
  }

 private:
  // Whatever goes wrong with a connection ends that one alone.
  void Serve() {
    while (!log::Guard("A web connection", [this] { context_->run(); }, log::WriteLastingFault)) {
    }
  }

  void Accept() {
    door_.async_accept([this](error_code error, net::Socket socket) {
      if (error) {  // too many files are open
        {
          const std::lock_guard lock(mutex_);
          DropLongestIdle();
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
      }
      Accept();
      if (!error) Admit(std::move(socket));
    });
  }

  void Admit(net::Socket socket) {
    if (isForNeighbours_ && net::IsFromInternet(socket)) return;
    net::Tame(socket, mostUnread);
    const auto connection = std::make_shared<Connection>(std::move(socket), context_, handler_, patience_, key_);
    {
      const std::lock_guard lock(mutex_);
      if (connections_.size() >= mostConnections) {
        std::erase_if(connections_, [](const auto& known) { return known.expired(); });
      }
      if (connections_.size() >= mostConnections) DropLongestIdle();
      connections_.push_back(connection);
    }
    connection->Begin(tls_);
  }

  void Sweep() {
    {
      const std::lock_guard lock(mutex_);
      const auto now = Connection::Clock::now();
      std::erase_if(connections_, [&](const auto& known) {
        const auto connection = known.lock();
        if (connection && connection->Deadline() <= now) connection->Shutdown();
        return !connection;
      });
    }
    sweep_.expires_after(std::min(patience_, sweepInterval));
    sweep_.async_wait([this](error_code) { Sweep(); });
  }

  // Must be called with the lock held. Those who have asked for nothing yet go first. Otherwise strangers who only open
  // links would push out friends over whose slow lines nothing has moved for a moment.
  void DropLongestIdle() {
    const auto rank = [](const Connection& one) { return std::pair(one.HasAsked(), one.Deadline()); };
    std::shared_ptr<Connection> idle;
    for (const auto& known : connections_) {
      auto connection = known.lock();
      if (connection && (!idle || rank(*connection) < rank(*idle))) idle = std::move(connection);
    }
    if (idle) idle->Shutdown();
  }

  Handler handler_;
  bool isForNeighbours_ = false;
  const std::chrono::milliseconds patience_;
  const std::string key_;
  const std::shared_ptr<asio::ssl::context> tls_;
  std::mutex mutex_;
  std::vector<std::weak_ptr<Connection>> connections_;
  const std::shared_ptr<asio::io_context> context_ = std::make_shared<asio::io_context>();
  net::Acceptor door_{*context_};
  asio::steady_timer sweep_{*context_};
  std::vector<std::thread> threads_;
};

HttpServer::HttpServer(const std::string& address, int port, const net::Certificate& own,
                       std::chrono::milliseconds patience, const std::string& key)
    : listener_(std::make_unique<Listener>(address, port, own, patience, key)) {}
HttpServer::~HttpServer() = default;
int HttpServer::Port() const { return listener_->Port(); }
void HttpServer::Start(Handler handler, bool isForNeighbours) { listener_->Start(std::move(handler), isForNeighbours); }

}  // namespace veloria::server
