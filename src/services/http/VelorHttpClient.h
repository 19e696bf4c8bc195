#pragma once

#include <functional>
#include <memory>
#include <string>

#include "net/http/VelorHttpClientBridge.h"

namespace veloria {

class NativeHttpPlugin;

// Sends all HTTP requests of the game. If the platform has its own HTTP library and the settings ask for it, that
// library is used. Must be called on the main thread. Each request ends with exactly one call of `onDone` or `onError`,
// in a later frame. Once the application has quit, no request starts, and no function is called.
class VelorHttpClient {
 public:
  using Duration = http::Duration;
  using RequestClass = http::RequestClass;
  using ErrorType = http::ErrorType;
  using Progress = http::Progress;

  using TextResponse = VelorHttpClientBridge::TextResponse;
  using Error = VelorHttpClientBridge::Error;
  struct DownloadResponse {
    std::string data;
    std::int64_t elapsedMs = 0;
    std::string backend;
    bool usedFallback = false;
  };

  struct TextRequest {
    http::Method method = http::Method::Get;
    std::string url;
    http::Headers headers;
    std::string bodyJson;
  };
  struct Download {
    std::string url;
    http::Headers headers;
    Duration connectTimeout{};  // how long to wait for the beginning of the server's answer
    Duration stallTimeout{};    // how long a download may stand still before it fails
    RequestClass requestClass = RequestClass::FileDownload;
    std::size_t largestBody = 256u << 20;
  };

  enum class RetryMode { UseApiSetting, Enabled, Disabled };
  struct Retries {
    RetryMode mode = RetryMode::UseApiSetting;
    bool shouldRetryByApiSetting = false;  // whether failed requests are repeated; only used if `mode` is UseApiSetting
    // Whether all attempts of a request have the same idempotency key, so that the server carries out only one of them.
    bool enableIdempotency = false;
    // The idempotency key, if a request from an earlier run of the game is repeated; if empty, a new key is made.
    std::string idempotencyKey;
    int maxAttempts = 3;
    int firstJitterMinMs = 300;
    int firstJitterMaxMs = 800;
    int nextJitterMinMs = 1000;
    int nextJitterMaxMs = 2000;
  };

  using OnText = VelorHttpClientBridge::OnText;
  using OnError = VelorHttpClientBridge::OnError;
  using OnRetry = std::function<void(int nextAttempt, const std::string& reason)>;

  // Sends a request once.
  static void RequestText(TextRequest request, Duration timeout, OnText onDone, OnError onError);
  // Sends a request, and repeats it after failures that may pass, such as a lost connection. The first three attempts
  // have fixed time limits, and later ones use `fallbackTimeout`.
  static void RequestTextWithRetry(TextRequest request, Duration fallbackTimeout, const Retries& retries,
                                   OnRetry onRetry, OnText onDone, OnError onError);
  // Downloads a file with one attempt. Every status except a success is an error. Gives false if the download can't
  // start; then no function is called.
  static bool DownloadBytes(Download download, std::function<void(const Progress&)> onProgress,
                            std::function<void(DownloadResponse)> onDone, OnError onError);

  // Makes this class send all requests that other parts of the game pass to VelorHttpClientBridge. Called once when the
  // program starts.
  static void RegisterBridge();

  // Whether the server has answered that it is still working on an earlier attempt of the same request.
  static bool IsAlreadyProcessing(const TextResponse& response);
  static bool IsNativeBackendEnabled();
  static int GetRandomJitter(int minMs, int maxMs);

  // The platform's own HTTP library, or null.
  static std::shared_ptr<NativeHttpPlugin> nativePlugin;
};

}  // namespace veloria
