#pragma once

#include <functional>
#include <string>

#include "http/Client.h"

namespace veloria {

// Sends requests for libraries that must not depend on `VelorHttpClient`. `VelorHttpClient` still carries these
// requests. Each is tried once, and exactly one of the two callbacks is called, on the main thread.
class VelorHttpClientBridge {
 public:
  using Duration = http::Duration;
  using ErrorType = http::ErrorType;

  // A reply with any HTTP status, also an error such as 404.
  struct TextResponse {
    int statusCode = 0;
    std::string bodyText;
    std::int64_t elapsedMs = 0;
    std::string backend;        // the client that carried the request; "Current" is the game's own
    bool usedFallback = false;  // whether the game's own client stepped in because the platform's library failed
  };
  struct Error {
    ErrorType errorType = ErrorType::Unknown;
    std::string message;
    int statusCode = 0;  // 0 if no reply came
    std::int64_t elapsedMs = 0;
    std::string backend;
    bool usedFallback = false;
  };
  using OnText = std::function<void(const TextResponse&)>;
  using OnError = std::function<void(const Error&)>;

  // How long the callers of this bridge usually wait for a reply.
  static constexpr Duration PluginTimeout{5000};

  // `method` is "Get", "Put", "Post" or "Delete", in any letter case. Any other text counts as "Get".
  static void RequestText(const std::string& method, const std::string& url, const http::Headers& headers,
                          const std::string& bodyJson, Duration timeout, OnText onDone, OnError onError);

  // The function that carries the requests. While none is set, requests fail at once.
  using Handler = void (*)(const std::string& method, const std::string& url, const http::Headers& headers,
                           const std::string& bodyJson, Duration timeout, OnText onDone, OnError onError);
  static Handler RequestTextHandler;
};

}  // namespace veloria
