#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>

#include "server/http/Message.h"

namespace veloria::server {

// Answers HTTP requests on one port until it is destroyed. A few threads serve all connections, so several of them may
// call the handler at once. If the handler throws, the answer is 500.
class HttpServer {
 public:
  using Handler = std::function<HttpResponse(const HttpRequest&)>;

  // Takes the port; 0 takes a free one. Throws Error when the address is taken or unknown. A client loses its
  // connection if it doesn't send its next request, the rest of one, or at least 64 KiB of it within `patience`.
  HttpServer(const std::string& address, int port, std::chrono::milliseconds patience = std::chrono::seconds(20));
  ~HttpServer();

  int Port() const;
  // Starts to answer HTTP requests with this handler.
  void Start(Handler handler);

 private:
  class Listener;
  std::unique_ptr<Listener> listener_;
};

}  // namespace veloria::server
