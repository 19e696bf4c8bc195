#pragma once

#include <functional>
#include <string>

#include "http/Client.h"

namespace veloria {

// The way to the web for what lies below `VelorHttpClient`, which carries these requests, too: one attempt each, and
// exactly one of the two callbacks on the main thread.
class VelorHttpClientBridge {
 public:
  using Duration = http::Duration;
  using ErrorType = http::ErrorType;

  // Any reply with an HTTP status, a 404 too.
  struct TextResponse {
    int statusCode = 0;
    std::string bodyText;
    std::int64_t elapsedMs = 0;
    std::string backend;        // who carried the request; "Current" is the game's own client
    bool usedFallback = false;  // the platform's library should have carried it, but couldn't
  };
  struct Error {
    ErrorType errorType = ErrorType::Unknown;
    std::string message;
    int statusCode = 0;  // 0: no reply came
    std::int64_t elapsedMs = 0;
    std::string backend;
    bool usedFallback = false;
  };
  using OnText = std::function<void(const TextResponse&)>;
  using OnError = std::function<void(const Error&)>;

  // How long those who send by the bridge wait for a reply.
  static constexpr Duration PluginTimeout{5000};

  // `method` is "Get", "Put", "Post" or "Delete", in any letter case; whatever else is taken for "Get".
  static void RequestText(const std::string& method, const std::string& url, const http::Headers& headers,
                          const std::string& bodyJson, Duration timeout, OnText onDone, OnError onError);

  // Who carries the requests. Without one they fail at once.
  using Handler = void (*)(const std::string& method, const std::string& url, const http::Headers& headers,
                           const std::string& bodyJson, Duration timeout, OnText onDone, OnError onError);
  static Handler RequestTextHandler;
};

}  // namespace veloria
