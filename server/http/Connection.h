#pragma once

#include <atomic>
#include <chrono>
#include <mutex>

#include "server/http/HttpServer.h"
#include "server/http/RequestReader.h"

namespace veloria::server {

// A client's connection. It reads the data that have come and writes as much as the client can take, so that a slow
// client doesn't block a thread.
class Connection {
 public:
  using Clock = std::chrono::steady_clock;
  enum class Waits { ForInput, ForSpace, Over };

  // Takes over an open socket, which the destructor closes.
  Connection(int socket, const HttpServer::Handler& handler, std::chrono::milliseconds patience);
  ~Connection();
  Connection(const Connection&) = delete;

  int Socket() const { return socket_; }

  // The lock that a thread holds while it handles this connection. It makes sure that the next thread that handles the
  // connection sees all changes.
  std::mutex turn;

  // Reads requests and sends answers as far as that is possible without waiting. Handles at most one request, so that
  // other connections get their turn, and returns what the connection waits for next.
  Waits Continue();

  // The time at which the connection is closed if its client does nothing. Any thread may ask.
  Clock::time_point Deadline() const { return deadline_; }
  // Stops all reading and writing on the connection; any thread may call this.
  void Shutdown();

 private:
  void Answer(HttpRequest& request);
  void Prepare(HttpResponse response, const std::string& range = {});
  // Sends as much of the answer as the client can take. False when it can't take more now, or the connection is broken.
  bool Write();
  // Reads the next piece of the file that is being sent; false when there is none.
  bool ReadPiece();
  bool Receive();
  void Expect();

  const int socket_;
  const HttpServer::Handler& handler_;
  const std::chrono::milliseconds patience_;
  std::atomic<Clock::time_point> deadline_;
  std::size_t received_ = 0;  // bytes received since the connection's deadline was last set
  RequestReader reader_;

  // What is still to be sent to the client: `text_` from the position `sent_` on, then the rest of the requested file.
  std::string text_;
  std::size_t sent_ = 0;
  int file_ = -1;
  std::int64_t filePlace_ = 0;
  std::int64_t fileEnd_ = 0;
  bool isLast_ = false;  // whether the HTTP connection is closed after the present answer
  // Whether the whole answer has been sent, so that any further data from the client are ignored.
  bool isClosing_ = false;
};

}  // namespace veloria::server
