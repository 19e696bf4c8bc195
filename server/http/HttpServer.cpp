#include "server/http/HttpServer.h"

#include <atomic>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <list>
#include <thread>

#include "base/Error.h"
#include "base/Log.h"
#include "server/http/Target.h"

namespace veloria::server {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using tcp = asio::ip::tcp;

constexpr std::uint64_t bodyLimit = 4 * 1024 * 1024;  // an uploaded file has at most 2 MiB
constexpr std::size_t connectionLimit = 1000;

std::string Text(beast::string_view view) { return {view.data(), view.size()}; }

Method MethodOf(http::verb verb) {
  switch (verb) {
    case http::verb::get:
      return Method::Get;
    case http::verb::put:
      return Method::Put;
    case http::verb::post:
      return Method::Post;
    case http::verb::delete_:
      return Method::Delete;
    default:
      return Method::Other;
  }
}

HttpRequest Convert(http::request<http::string_body>&& message) {
  HttpRequest request;
  request.method = MethodOf(message.method());
  ReadTarget(Text(message.target()), request);
  for (const auto& field : message) {
    std::string name = Text(field.name_string());
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    request.headers[name] = Text(field.value());
  }
  request.body = std::move(message.body());
  return request;
}

HttpResponse Run(const HttpServer::Handler& handler, http::request<http::string_body>&& message) {
  try {
    return handler(Convert(std::move(message)));
  } catch (const BadTarget&) {
    return {.status = 400};
  } catch (const std::exception& failure) {
    log::Error(std::string("A request failed: ") + failure.what());
    return {.status = 500};
  }
}

// One client's connection, served by a thread of its own until the client leaves or the server ends.
class Connection {
 public:
  Connection(tcp::socket socket, const HttpServer::Handler& handler)
      : socket_(std::move(socket)), handler_(handler), thread_([this] { Serve(); }) {}

  ~Connection() {
    Shutdown();
    thread_.join();
  }

  bool IsOver() const { return over_; }

 private:
  void Serve() {
    while (AnswerNext()) {
    }
    Shutdown();
    over_ = true;
  }

  // Answers one request; false when there will be no further one.
  bool AnswerNext() {
    http::request_parser<http::string_body> parser;
    parser.body_limit(bodyLimit);
    beast::error_code error;
    http::read_header(socket_, buffer_, parser, error);
    if (!error && beast::iequals(parser.get()[http::field::expect], "100-continue")) {
      // Without this word a client waits a second before it sends a large body.
      http::write(socket_, http::response<http::empty_body>{http::status::continue_, 11}, error);
    }
    if (!error) http::read(socket_, buffer_, parser, error);
    if (error == http::error::body_limit) return Send({.status = 413}, false);
    const bool left = error == http::error::end_of_stream || error == http::error::partial_message;
    if (error && !left && error.category() == make_error_code(http::error::body_limit).category()) {
      return Send({.status = 400}, false);
    }
    if (error) return false;
    const bool keepAlive = parser.get().keep_alive();
    return Send(Run(handler_, parser.release()), keepAlive);
  }

  bool Send(HttpResponse response, bool keepAlive) {
    if (response.file.empty()) {
      http::response<http::string_body> message{http::status(response.status), 11};
      message.body() = std::move(response.body);
      return Write(message, response.type, keepAlive);
    }
    http::response<http::file_body> message{http::status(response.status), 11};
    beast::error_code error;
    message.body().open(response.file.c_str(), beast::file_mode::scan, error);
    return error ? Send({.status = 404}, keepAlive) : Write(message, response.type, keepAlive);
  }

  template <typename Body>
  bool Write(http::response<Body>& message, const std::string& type, bool keepAlive) {
    message.set(http::field::content_type, type);
    message.keep_alive(keepAlive);
    message.prepare_payload();
    beast::error_code error;
    http::write(socket_, message, error);
    return !error && keepAlive;
  }

  // Ends reading and writing from any thread; the socket itself stays open until the thread has ended.
  void Shutdown() { shutdown(socket_.native_handle(), SHUT_RDWR); }

  tcp::socket socket_;
  const HttpServer::Handler& handler_;
  beast::flat_buffer buffer_;
  std::atomic<bool> over_ = false;
  std::thread thread_;  // last: it uses all the others
};

}  // namespace

class HttpServer::Listener {
 public:
  Listener(const std::string& address, int port) : acceptor_(context_) {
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
    if (thread_.joinable()) thread_.join();
  }

  int Port() const { return acceptor_.local_endpoint().port(); }

  void Start(Handler handler) {
    handler_ = std::move(handler);
    thread_ = std::thread([this] { Accept(); });
  }

 private:
  void Accept() {
    while (!ending_) {
      beast::error_code error;
      tcp::socket socket = acceptor_.accept(error);
      connections_.remove_if([](const Connection& connection) { return connection.IsOver(); });
      if (error || connections_.size() >= connectionLimit) {
        // Out of sockets: some will be free again soon.
        if (!ending_) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        continue;
      }
      socket.set_option(tcp::no_delay(true), error);
      socket.set_option(asio::socket_base::keep_alive(true), error);
      connections_.emplace_back(std::move(socket), handler_);
    }
  }

  Handler handler_;
  asio::io_context context_;
  tcp::acceptor acceptor_;
  std::atomic<bool> ending_ = false;
  std::list<Connection> connections_;
  std::thread thread_;
};

HttpServer::HttpServer(const std::string& address, int port) : listener_(std::make_unique<Listener>(address, port)) {}
HttpServer::~HttpServer() = default;
int HttpServer::Port() const { return listener_->Port(); }
void HttpServer::Start(Handler handler) { listener_->Start(std::move(handler)); }

}  // namespace veloria::server
