#pragma once

#include <functional>
#include <memory>
#include <string>

#include "http/VelorHttpClientBridge.h"

namespace veloria {

class NativeHttpPlugin;

// Carries every HTTP request of the game, through the platform's own HTTP library when there is one and the settings
// ask for it. Call it on the main thread. Each request that is started ends in exactly one call of `onDone` or
// `onError`, in a later frame; after the application has quit nothing starts and nobody is called.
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
    Duration connectTimeout{};  // until the reply begins
    Duration stallTimeout{};    // longest silence after that
    RequestClass requestClass = RequestClass::FileDownload;
    std::size_t largestBody = 256u << 20;
  };

  enum class RetryMode { UseApiSetting, Enabled, Disabled };
  struct Retries {
    RetryMode mode = RetryMode::UseApiSetting;
    bool shouldRetryByApiSetting = false;  // holds unless the mode says otherwise
    bool enableIdempotency = false;        // all attempts carry one key, so that the server acts once
    std::string idempotencyKey;            // that key, to repeat a request of an earlier run; empty: a new one
    int maxAttempts = 3;
    int firstJitterMinMs = 300;
    int firstJitterMaxMs = 800;
    int nextJitterMinMs = 1000;
    int nextJitterMaxMs = 2000;
  };

  using OnText = VelorHttpClientBridge::OnText;
  using OnError = VelorHttpClientBridge::OnError;
  using OnRetry = std::function<void(int nextAttempt, const std::string& reason)>;

  // One attempt.
  static void RequestText(TextRequest request, Duration timeout, OnText onDone, OnError onError);
  // Attempts until a reply is good or final. The first three have time-outs of their own; later ones get the given one.
  static void RequestTextWithRetry(TextRequest request, Duration fallbackTimeout, const Retries& retries,
                                   OnRetry onRetry, OnText onDone, OnError onError);
  // One attempt; any status but success is an error. False when it can't start: then nobody will be called.
  static bool DownloadBytes(Download download, std::function<void(const Progress&)> onProgress,
                            std::function<void(DownloadResponse)> onDone, OnError onError);

  // Carries what is sent by the bridge from now on. Happens by itself when the program starts.
  static void RegisterBridge();

  // The server is still at work on an earlier attempt of the same request.
  static bool IsAlreadyProcessing(const TextResponse& response);
  static bool IsNativeBackendEnabled();
  static int GetRandomJitter(int minMs, int maxMs);

  // The platform's own HTTP library; null where there is none.
  static std::shared_ptr<NativeHttpPlugin> nativePlugin;
};

}  // namespace veloria
