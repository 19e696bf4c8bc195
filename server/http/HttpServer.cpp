#include "server/http/HttpServer.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/strand.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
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

constexpr std::uint64_t bodyLimit = 4 * 1024 * 1024;  // an uploaded object has at most 2 MiB
constexpr int threadCount = 16;                       // more than cores, since a handler may have to wait
constexpr auto idleLimit = std::chrono::seconds(60);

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

// One connection: reads a request, answers it, and goes on until the client leaves.
class Session : public std::enable_shared_from_this<Session> {
 public:
  Session(tcp::socket socket, const HttpServer::Handler& handler) : stream_(std::move(socket)), handler_(handler) {}

  void Read() {
    parser_.emplace();
    parser_->body_limit(bodyLimit);
    stream_.expires_after(idleLimit);
    http::async_read(stream_, buffer_, *parser_, [self = shared_from_this()](beast::error_code error, std::size_t) {
      if (!error) return self->Answer();
      const bool malformed = error.category() == http::make_error_code(http::error::bad_method).category() &&
                             error != http::error::end_of_stream && error != http::error::partial_message;
      if (!malformed) return self->Close();
      self->Send({.status = error == http::error::body_limit ? 413 : 400}, false);
    });
  }

 private:
  void Answer() {
    const bool keepAlive = parser_->get().keep_alive();
    HttpResponse response{.status = 500};
    try {
      response = handler_(Convert(parser_->release()));
    } catch (const BadTarget&) {
      response = {.status = 400};
    } catch (const std::exception& failure) {
      log::Error(std::string("A request failed: ") + failure.what());
    }
    Send(std::move(response), keepAlive);
  }

  void Send(HttpResponse response, bool keepAlive) {
    if (response.file.empty()) {
      http::response<http::string_body> message{http::status(response.status), 11};
      message.body() = std::move(response.body);
      return Write(std::move(message), response.type, keepAlive);
    }
    http::response<http::file_body> message{http::status(response.status), 11};
    beast::error_code error;
    message.body().open(response.file.c_str(), beast::file_mode::scan, error);
    if (error) return Send({.status = 404}, keepAlive);
    Write(std::move(message), response.type, keepAlive);
  }

  template <typename Body>
  void Write(http::response<Body> message, const std::string& type, bool keepAlive) {
    message.set(http::field::content_type, type);
    message.keep_alive(keepAlive);
    message.prepare_payload();
    stream_.expires_after(idleLimit);
    const auto kept = std::make_shared<http::response<Body>>(std::move(message));
    http::async_write(stream_, *kept, [self = shared_from_this(), kept](beast::error_code error, std::size_t) {
      error || !kept->keep_alive() ? self->Close() : self->Read();
    });
  }

  void Close() {
    beast::error_code ignored;
    stream_.socket().shutdown(tcp::socket::shutdown_send, ignored);
  }

  beast::tcp_stream stream_;
  beast::flat_buffer buffer_;
  std::optional<http::request_parser<http::string_body>> parser_;
  const HttpServer::Handler& handler_;
};

}  // namespace

class HttpServer::Listener {
 public:
  Listener(const std::string& address, int port, Handler handler) : handler_(std::move(handler)), acceptor_(context_) {
    try {
      const tcp::endpoint endpoint(asio::ip::make_address(address), static_cast<unsigned short>(port));
      acceptor_.open(endpoint.protocol());
      acceptor_.set_option(asio::socket_base::reuse_address(true));
      acceptor_.bind(endpoint);
      acceptor_.listen();
    } catch (const boost::system::system_error& error) {
      throw Error("Cannot listen on " + address + " port " + std::to_string(port) + ": " + error.code().message());
    }
    Accept();
    for (int i = 0; i < threadCount; ++i) threads_.emplace_back([this] { context_.run(); });
  }

  ~Listener() {
    context_.stop();
    for (std::thread& thread : threads_) thread.join();
  }

  int Port() const { return acceptor_.local_endpoint().port(); }

 private:
  void Accept() {
    acceptor_.async_accept(asio::make_strand(context_), [this](beast::error_code error, tcp::socket socket) {
      if (!error) {
        socket.set_option(tcp::no_delay(true), error);
        std::make_shared<Session>(std::move(socket), handler_)->Read();
      }
      Accept();
    });
  }

  Handler handler_;
  asio::io_context context_;
  tcp::acceptor acceptor_;
  std::vector<std::thread> threads_;
};

HttpServer::HttpServer(const std::string& address, int port, Handler handler)
    : listener_(std::make_unique<Listener>(address, port, std::move(handler))) {}
HttpServer::~HttpServer() = default;
int HttpServer::Port() const { return listener_->Port(); }

}  // namespace veloria::server
