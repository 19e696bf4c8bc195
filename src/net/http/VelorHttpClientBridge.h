#pragma once

#include <functional>
#include <string>

#include "net/http/Client.h"

namespace veloria {

// Some libraries can't use the class `VelorHttpClient` directly, because they must not depend on it. They send their
// HTTP requests through this class, which passes them on. A failed request isn't repeated. One of the two callbacks is
// called for each request, on the main thread.
class VelorHttpClientBridge {
 public:
  using Duration = http::Duration;
  using ErrorType = http::ErrorType;

  // The server's reply to a request. Replies that report an error, such as 404, belong here, too.
  struct TextResponse {
    int statusCode = 0;
    std::string bodyText;
    std::int64_t elapsedMs = 0;
    std::string backend;  // the name of the HTTP library that sent the request; "Current" is the game's own
    // Whether the platform's HTTP library failed, so that the game's own sent the request again.
    bool usedFallback = false;
  };
  struct Error {
    ErrorType errorType = ErrorType::Unknown;
    std::string message;
    int statusCode = 0;  // the HTTP status of the reply, or 0 if there was no reply
    std::int64_t elapsedMs = 0;
    std::string backend;
    bool usedFallback = false;
  };
  using OnText = std::function<void(const TextResponse&)>;
  using OnError = std::function<void(const Error&)>;

  // The usual time limit for requests that are sent through this class, in milliseconds.
  static constexpr Duration PluginTimeout{5000};

  // `method` is "Get", "Put", "Post" or "Delete", in any letter case. Any other text counts as "Get".
  static void RequestText(const std::string& method, const std::string& url, const http::Headers& headers,
                          const std::string& bodyJson, Duration timeout, OnText onDone, OnError onError);

  // The function that really sends the requests. It is set at the start of the program. Until then all requests fail.
  using Handler = void (*)(const std::string& method, const std::string& url, const http::Headers& headers,
                           const std::string& bodyJson, Duration timeout, OnText onDone, OnError onError);
  static Handler RequestTextHandler;
};

}  // namespace veloria
