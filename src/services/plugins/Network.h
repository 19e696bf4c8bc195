#pragma once

#include <functional>
#include <string>

namespace veloria {

// Sends bytes to any address by POST.
class Network {
 public:
  struct Response {
    std::string Url;
    std::string RequestContentType;
    std::string RequestBody;
    int StatusCode = 0;  // 0: no reply came, and `Exception` says why
    std::string ContentType;
    std::string Body;
    std::string Exception;
    float Duration = 0;  // seconds

    std::string ToString() const;
  };

  // The callback runs once, on the main thread; at once when there is no network.
  static void Post(std::function<void(const Response&)> callback, const std::string& url, const std::string& body,
                   const std::string& contentType);
};

}  // namespace veloria
