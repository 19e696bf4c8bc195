#pragma once

#include <array>
#include <atomic>
#include <chrono>

#include "net/transport/Stream.h"
#include "server/http/HttpServer.h"
#include "server/http/RequestReader.h"

namespace veloria::server {

// A client's connection. It exists as long as something is to come from the client or to be sent to them. No thread
// waits for that, so slow clients hold up nobody.
class Connection : public std::enable_shared_from_this<Connection> {
 public:
  using Clock = std::chrono::steady_clock;

  // `context` is the one on which the server's threads work, and `key` what a client needs, if there is one.
  Connection(net::Socket socket, const std::shared_ptr<net::asio::io_context>& context,
             const HttpServer::Handler& handler, std::chrono::milliseconds patience, const std::string& key);
  ~Connection();

  // Begins to answer requests. `tls` are the settings for clients who encrypt what they send; without them nobody can.
  void Begin(std::shared_ptr<net::asio::ssl::context> tls);

  // The time at which the connection is closed if its client does nothing. Any thread may ask.
  Clock::time_point Deadline() const { return deadline_; }
  // Whether the client has asked for something, with the key if one is needed. Any thread may ask.
  bool HasAsked() const { return hasAsked_; }
  // Ends the connection as if the client had left; any thread may call this.
  void Shutdown();

 private:
  void Start(bool isEncrypted);
  void ShakeHands();
  // Answers the next request that has come, or reads on.
  void GoOn();
  void Read();
  void Answer(HttpRequest& request);
  // Goes on with the requests that the client encrypts in a WebSocket.
  void OpenTls(const HttpRequest& request);
  // Ends the HTTP connection, and gives its stream to whoever takes it over.
  void HandOver(const HttpResponse& response);
  void Prepare(HttpResponse response, const std::string& range = {});
  void Write();
  // Reads the next piece of the file that is being sent; false when there is none.
  bool ReadPiece();
  void SayFarewell();
  void Ignore();  // throws away what the client still sends
  void Expect();

  net::Socket socket_;  // moves into the stream as soon as the client's first byte tells whether they encrypt
  std::unique_ptr<net::Stream> stream_;
  std::shared_ptr<net::asio::ssl::context> tls_;
  const std::shared_ptr<net::asio::io_context>& context_;
  const int handle_;
  const std::string from_;  // the address of the client's machine; empty for this one
  const HttpServer::Handler& handler_;
  const std::chrono::milliseconds patience_;
  std::atomic<Clock::time_point> deadline_;
  std::atomic<bool> hasAsked_ = false;
  std::array<char, 16 * 1024> bytes_;
  std::size_t received_ = 0;  // bytes received since the connection's deadline was last set
  RequestReader reader_;

  // What is still to be sent to the client: `text_` from the position `sent_` on, then the rest of the requested file.
  std::string text_;
  std::size_t sent_ = 0;
  int file_ = -1;
  std::int64_t filePlace_ = 0;
  std::int64_t fileEnd_ = 0;
  bool isLast_ = false;  // whether the HTTP connection is closed after the present answer
};

}  // namespace veloria::server
