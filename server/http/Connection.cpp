#include "server/http/Connection.h"

#include <boost/beast/core/file.hpp>
#include <boost/beast/http.hpp>

#include "base/Log.h"
#include "server/http/Target.h"

namespace veloria::server {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;

constexpr std::uint64_t bodyLimit = 4 * 1024 * 1024;  // an uploaded file has at most 2 MiB
constexpr std::size_t readSize = 16 * 1024;
constexpr std::chrono::minutes longestAnswer(2);  // for a large file on a slow way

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

}  // namespace

Connection::Connection(asio::ip::tcp::socket socket, const HttpServer::Handler& handler,
                       std::chrono::milliseconds patience)
    : socket_(std::move(socket)), handler_(handler), patience_(patience) {
  Expect();
}

void Connection::Expect() {
  request_.emplace();
  request_->body_limit(bodyLimit);
  request_->eager(true);
  isBodyAllowed_ = false;
  deadline_ = Clock::now() + patience_;
}

bool Connection::Continue() {
  while (true) {
    beast::error_code error;
    if (Parse(error)) {
      deadline_ = Clock::time_point::max();
      const bool keepAlive = request_->get().keep_alive();
      if (!Send(Run(handler_, request_->release()), keepAlive)) return false;
      Expect();
    } else if (error) {
      return Send({.status = error == http::error::body_limit ? 413 : 400}, false);
    } else if (!Receive()) {
      return errno == EAGAIN;
    }
  }
}

bool Connection::Receive() {
  const auto space = received_.prepare(readSize);
  const ssize_t count = recv(Socket(), space.data(), space.size(), MSG_DONTWAIT);
  if (count == 0) errno = ECONNRESET;
  if (count <= 0) return false;
  received_.commit(static_cast<std::size_t>(count));
  return true;
}

bool Connection::Parse(beast::error_code& error) {
  if (received_.size() == 0) return false;
  received_.consume(request_->put(received_.data(), error));
  if (error == http::error::need_more) error = {};
  if (error) return false;
  if (request_->is_header_done() && !request_->is_done()) AllowBody();
  return request_->is_done();
}

// Without this word some clients wait a second before they send a large body.
void Connection::AllowBody() {
  if (isBodyAllowed_ || !beast::iequals(request_->get()[http::field::expect], "100-continue")) return;
  isBodyAllowed_ = true;
  beast::error_code ignored;
  http::write(socket_, http::response<http::empty_body>{http::status::continue_, 11}, ignored);
}

bool Connection::Send(HttpResponse response, bool keepAlive) {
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

template <typename Message>
bool Connection::Write(Message& message, const std::string& type, bool keepAlive) {
  message.set(http::field::content_type, type);
  message.keep_alive(keepAlive);
  message.prepare_payload();
  deadline_ = Clock::now() + longestAnswer;
  beast::error_code error;
  http::write(socket_, message, error);
  return !error && keepAlive;
}

void Connection::Shutdown() { shutdown(Socket(), SHUT_RDWR); }

}  // namespace veloria::server
