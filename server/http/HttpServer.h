#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>

#include "net/transport/Certificate.h"
#include "server/http/Message.h"

namespace veloria::server {

// Answers HTTP requests on one port until it is destroyed, and HTTPS requests if it has a certificate. A few threads
// serve all connections, so several of them may call the handler at once. If the handler throws, the answer is 500.
class HttpServer {
 public:
  using Handler = std::function<HttpResponse(const HttpRequest&)>;
  // The number of threads that answer requests: enough that a few slow requests hold up nobody else.
  static constexpr int threadCount = 16;

  // Opens this port, or any free one if it is 0. Throws Error when the address is taken or unknown. A client is
  // disconnected if it sends neither a complete request nor 64 KiB of one within the time `patience`. If there is a
  // key, whoever has it neither in their address nor in a cookie gets no answer.
  HttpServer(const std::string& address, int port, const net::Certificate& own = {},
             std::chrono::milliseconds patience = std::chrono::seconds(20), const std::string& key = {});
  ~HttpServer();

  int Port() const;
  // Starts to answer HTTP requests with this handler. With `isForNeighbours`, callers from the internet get no answer.
  void Start(Handler handler, bool isForNeighbours = false);

 private:
  class Listener;
  std::unique_ptr<Listener> listener_;
};

}  // namespace veloria::server
