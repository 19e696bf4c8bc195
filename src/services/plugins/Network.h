#pragma once

#include <functional>
#include <string>

namespace veloria {

// Sends bytes to any address with a POST request.
class Network {
 public:
  struct Response {
    std::string Url;
    std::string RequestContentType;
    std::string RequestBody;
    int StatusCode = 0;  // the HTTP status; 0 if no answer came, and then `Exception` tells why
    std::string ContentType;
    std::string Body;
    std::string Exception;
    float Duration = 0;  // how long the request has taken, in seconds

    std::string ToString() const;
  };

  // Sends a request with this body. `callback` is called once on the main thread, and at once if there is no network.
  static void Post(std::function<void(const Response&)> callback, const std::string& url, const std::string& body,
                   const std::string& contentType);
};

}  // namespace veloria
