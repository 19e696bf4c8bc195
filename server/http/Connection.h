#pragma once

#include <atomic>
#include <chrono>
#include <mutex>

#include "server/http/HttpServer.h"
#include "server/http/RequestReader.h"

namespace veloria::server {

// One client's connection. It reads what has come in and writes what fits, so that a client who takes his time costs no
// thread.
class Connection {
 public:
  using Clock = std::chrono::steady_clock;
  enum class Waits { ForInput, ForSpace, Over };

  // Owns the socket.
  Connection(int socket, const HttpServer::Handler& handler, std::chrono::milliseconds patience);
  ~Connection();
  Connection(const Connection&) = delete;

  int Socket() const { return socket_; }

  // Held from `Continue` until the socket is watched again. The kernel gives a connection to one thread at a time
  // anyhow; this is what tells the next thread, and whoever looks for data races, that the last one is done with it.
  std::mutex turn;

  // Goes on as far as it can without waiting, but answers one request at most: others must have their turn, too. Tells
  // what it waits for then.
  Waits Continue();

  // When the client will have let us wait too long. Any thread may ask.
  Clock::time_point Deadline() const { return deadline_; }
  // Ends reading and writing from any thread.
  void Shutdown();

 private:
  void Answer(HttpRequest& request);
  void Prepare(HttpResponse response, const std::string& range = {});
  // False when the socket takes no more for now, or never again.
  bool Write();
  // Goes on to the next piece of the file that is being sent; false when there is none.
  bool ReadPiece();
  bool Receive();
  void Expect();

  const int socket_;
  const HttpServer::Handler& handler_;
  const std::chrono::milliseconds patience_;
  std::atomic<Clock::time_point> deadline_;
  std::size_t received_ = 0;  // since it was set
  RequestReader reader_;

  std::string text_;  // what is still to be sent: this from `sent_` on, then the rest of the file's part
  std::size_t sent_ = 0;
  int file_ = -1;
  std::int64_t filePlace_ = 0;
  std::int64_t fileEnd_ = 0;
  bool isLast_ = false;     // after this answer the connection ends
  bool isClosing_ = false;  // all is sent; what the client still says is dropped
};

}  // namespace veloria::server
