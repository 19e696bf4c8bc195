#pragma once

#include <sys/types.h>

#include <atomic>
#include <chrono>

#include "server/http/HttpServer.h"
#include "server/http/RequestReader.h"

struct ssl_ctx_st;
struct ssl_st;

namespace veloria::server {

// A client's connection. It reads the data that have come and writes as much as the client can take, so that a slow
// client doesn't block a thread.
class Connection {
 public:
  using Clock = std::chrono::steady_clock;
  enum class Waits { ForInput, ForSpace, ForOthers, Over };

  // Takes over an open socket, which the destructor closes. `tls` are the settings for clients who encrypt what they
  // send; without them nobody can. `isFromHere` tells whether the client runs on this machine.
  Connection(int socket, ssl_ctx_st* tls, bool isFromHere, const HttpServer::Handler& handler,
             std::chrono::milliseconds patience);
  ~Connection();
  Connection(const Connection&) = delete;

  int Socket() const { return socket_; }

  // Reads requests and sends answers as far as that is possible without waiting. Handles at most one request, so that
  // other connections get their turn, and returns what the connection waits for next.
  Waits Continue();

  // The time at which the connection is closed if its client does nothing. Any thread may ask.
  Clock::time_point Deadline() const { return deadline_; }
  // Stops all reading and writing on the connection; any thread may call this.
  void Shutdown();

 private:
  // Finds out by the client's first byte whether the client encrypts. False while nothing has come.
  bool Begin();
  // Both return how many bytes went over the connection. If none could, the result isn't above 0, and `errno` tells the
  // reason, as with the system's own functions.
  ssize_t ReadSome(char* bytes, std::size_t size);
  ssize_t WriteSome(const char* bytes, std::size_t size);
  ssize_t Explain(int result) const;

  void Answer(HttpRequest& request);
  void Prepare(HttpResponse response, const std::string& range = {});
  // Sends as much of the answer as the client can take. False when it can't take more now, or the connection is broken.
  bool Write();
  // Reads the next piece of the file that is being sent; false when there is none.
  bool ReadPiece();
  bool Receive();
  void Expect();

  const int socket_;
  ssl_ctx_st* const tls_;
  const bool isFromHere_;
  bool hasBegun_;
  ssl_st* secure_ = nullptr;  // the encryption; null if the client sends plain text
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
