#pragma once

#include <atomic>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/parser.hpp>
#include <boost/beast/http/string_body.hpp>
#include <chrono>
#include <optional>

#include "server/http/HttpServer.h"

namespace veloria::server {

// One client's connection. It reads only what has come in, so that a client who takes his time costs no thread.
class Connection {
 public:
  using Clock = std::chrono::steady_clock;

  Connection(boost::asio::ip::tcp::socket socket, const HttpServer::Handler& handler,
             std::chrono::milliseconds patience);

  int Socket() { return socket_.native_handle(); }

  // Takes in what has come, and answers every request that is whole. False when there will be no further one.
  bool Continue();

  // Whether the client has let us wait too long. Any thread may ask.
  bool IsLate(Clock::time_point now) const { return now > deadline_.load(); }
  // Ends reading and writing from any thread.
  void Shutdown();

 private:
  bool Receive();
  // Reads on in what has been received; true when a request is whole.
  bool Parse(boost::system::error_code& error);
  void AllowBody();
  bool Send(HttpResponse response, bool keepAlive);
  template <typename Message>
  bool Write(Message& message, const std::string& type, bool keepAlive);
  void Expect();

  boost::asio::ip::tcp::socket socket_;
  const HttpServer::Handler& handler_;
  const std::chrono::milliseconds patience_;
  std::atomic<Clock::time_point> deadline_;
  boost::beast::flat_buffer received_;
  std::optional<boost::beast::http::request_parser<boost::beast::http::string_body>> request_;
  bool isBodyAllowed_ = false;
};

}  // namespace veloria::server
