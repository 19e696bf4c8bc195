/*
 * Sends text requests and downloads through `VelorHttpClientBehaviour`, and repeats text requests
 * if the caller wants that. `RequestTextWithRetry` puts the request into a `RetryTextRequest`,
 * which sends one attempt at a time; the answer either plans the next attempt or goes to the
 * caller. `RequestText` and `DownloadBytes` send once. If there is no behaviour object, text
 * requests end without a callback, and `DownloadBytes` returns false.
 */
#include "services/http/VelorHttpClient.h"

#include <cstring>

#include "base/AtStart.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Random.h"
#include "net/http/Decoding.h"
#include "services/backend/VelorServices.h"
#include "services/http/VelorHttpClientBehaviour.h"

namespace veloria {

namespace {

using namespace std::chrono_literals;

// The order must be that of `http::Method`: the log uses the method as an index, and
// `RegisterBridge` turns an index into a method.
constexpr const char* methodMembers[] = {"Get", "Put", "Post", "Delete"};
// Other statuses are final. For example, 500 isn't repeated, but 503 is.
constexpr int retryableStatusCodes[] = {408, 429, 502, 503, 504};
// The time limits of attempts 1 to 3. Later attempts use `fallbackTimeout`. A request that may not
// be repeated still gets 5 s here, because it is attempt 1.
constexpr VelorHttpClient::Duration attemptTimeouts[] = {5s, 8s, 12s};

bool IsRetryable(int status) {
  return std::find(std::begin(retryableStatusCodes), std::end(retryableStatusCodes), status) !=
         std::end(retryableStatusCodes);
}

bool ShouldRetry(const VelorHttpClient::TextResponse& response) {
  return VelorHttpClient::IsAlreadyProcessing(response) || IsRetryable(response.statusCode);
}

// If the server answered, its status alone decides. Otherwise failures such as a timeout are
// repeated, but a canceled request isn't.
bool ShouldRetry(const VelorHttpClient::Error& error) {
  if (error.statusCode > 0) return IsRetryable(error.statusCode);
  using enum http::ErrorType;
  return error.errorType != None && error.errorType != HttpStatus && error.errorType != Canceled;
}

VelorHttpClient::Error ErrorOf(const Outcome& outcome) {
  return {outcome.error, outcome.message, outcome.status, outcome.elapsedMs, outcome.backend, outcome.usedFallback};
}

void SendText(VelorHttpClientBehaviour& behaviour, const VelorHttpClient::TextRequest& request, http::Duration timeout,
              VelorHttpClient::OnText onDone, VelorHttpClient::OnError onError) {
  behaviour.Send({.method = request.method,
                  .url = request.url,
                  .headers = request.headers,
                  .body = request.bodyJson,
                  .timeout = timeout},
                 [onDone = std::move(onDone), onError = std::move(onError)](Outcome outcome) {
                   // Only a failed outcome goes to `onError`. A text answer can carry a status
                   // such as 503 and still reach `onDone`, which is why `HandleResponse` checks
                   // the status again.
                   if (outcome.error != http::ErrorType::None) {
                     if (onError) onError(ErrorOf(outcome));
                   } else if (onDone) {
                     onDone({outcome.status, http::DecodeText(std::move(outcome.body), outcome.contentType),
                             outcome.elapsedMs, outcome.backend, outcome.usedFallback});
                   }
                 });
}

// A request with all its attempts. Its callbacks keep this object alive until the last one has run.
class RetryTextRequest : public std::enable_shared_from_this<RetryTextRequest> {
 public:
  VelorHttpClient::TextRequest request;
  VelorHttpClient::Retries retries;
  http::Duration fallbackTimeout{};
  // Counts the first attempt too, so 1 means no repetition.
  int attemptLimit = 1;
  bool retryMetadataEnabled = false;
  // If empty, the attempts carry no such header.
  std::string idempotencyKey;
  VelorHttpClient::OnRetry onRetry;
  VelorHttpClient::OnText onDone;
  VelorHttpClient::OnError onError;

  // The object must be held by a `shared_ptr` before this call, since `shared_from_this` throws
  // otherwise.
  void StartAttempt() {
    VelorHttpClientBehaviour* behaviour = VelorHttpClientBehaviour::Ensure();
    if (!behaviour) return;
    ++attempt_;
    // The headers go into a copy, so that `request` stays as the caller gave it for the next
    // attempt.
    VelorHttpClient::TextRequest marked = request;
    if (retryMetadataEnabled) {
      // This key is the same for all attempts, so that the server can recognise a repetition. The
      // request id below is new for each attempt.
      if (!idempotencyKey.empty()) http::SetHeader(marked.headers, "Idempotency-Key", idempotencyKey);
      http::SetHeader(marked.headers, "X-Client-Request-Id", NewRandomId());
      http::SetHeader(marked.headers, "X-Client-Retry-Attempt", std::to_string(attempt_));
    }
    const bool hasOwnTimeout = attempt_ <= static_cast<int>(std::size(attemptTimeouts));
    SendText(
        *behaviour, marked, hasOwnTimeout ? attemptTimeouts[attempt_ - 1] : fallbackTimeout,
        [self = shared_from_this()](const auto& response) { self->HandleResponse(response); },
        [self = shared_from_this()](const auto& error) { self->HandleError(error); });
  }

 private:
  // At the limit, even a status worth repeating goes to `onDone`. With a limit of 3, a 503 at
  // attempts 1 and 2 plans the next one, and a 503 at attempt 3 is the caller's answer.
  void HandleResponse(const VelorHttpClient::TextResponse& response) {
    if (ShouldRetry(response) && attempt_ < attemptLimit) {
      ScheduleNext("HTTP " + std::to_string(response.statusCode));
      return;
    }
    // Logged only if a repetition was needed to succeed.
    if (attempt_ > 1 && response.statusCode >= 200 && response.statusCode <= 299) {
      log::Info("VelorHttpClient retry success host=" + http::HostOf(request.url) + " method=" +
                methodMembers[static_cast<int>(request.method)] + " status=" + std::to_string(response.statusCode) +
                " attempt=" + std::to_string(attempt_) + "/" + std::to_string(attemptLimit) +
                " backend=" + response.backend + " elapsedMs=" + std::to_string(response.elapsedMs));
    }
    if (onDone) onDone(response);
  }

  void HandleError(const VelorHttpClient::Error& error) {
    if (ShouldRetry(error) && attempt_ < attemptLimit) {
      ScheduleNext(NameOf(error.errorType) + " " + error.message);
    } else if (onError) {
      onError(error);
    }
  }

  void ScheduleNext(const std::string& reason) {
    // Told before the pause, with the number of the coming attempt. The guard keeps an exception
    // in the callback from stopping the repetition.
    if (onRetry) log::Guard("VelorHttpClient retry callback", [&] { onRetry(attempt_ + 1, reason); });
    // The first pause has a range of its own. With the default settings it is 300 to 800 ms, and
    // later pauses are 1000 to 2000 ms.
    const int pause = attempt_ <= 1
                          ? VelorHttpClient::GetRandomJitter(retries.firstJitterMinMs, retries.firstJitterMaxMs)
                          : VelorHttpClient::GetRandomJitter(retries.nextJitterMinMs, retries.nextJitterMaxMs);
    VelorHttpClientBehaviour* behaviour = VelorHttpClientBehaviour::Ensure();
    if (behaviour) {
      behaviour->Current().After(http::Duration(pause), [self = shared_from_this()] { self->StartAttempt(); });
    }
  }

  // The number of the current attempt, from 1 once `StartAttempt` has run.
  int attempt_ = 0;
};

VELORIA_AT_START { VelorHttpClient::RegisterBridge(); }

}  // namespace

// While this is empty, `NativeHttp` answers each request with PluginFailure.
std::shared_ptr<NativeHttpPlugin> VelorHttpClient::nativePlugin;

void VelorHttpClient::RequestText(TextRequest request, Duration timeout, OnText onDone, OnError onError) {
  if (VelorHttpClientBehaviour* behaviour = VelorHttpClientBehaviour::Ensure()) {
    SendText(*behaviour, request, timeout, std::move(onDone), std::move(onError));
  }
}

void VelorHttpClient::RequestTextWithRetry(TextRequest request, Duration fallbackTimeout, const Retries& retries,
                                           OnRetry onRetry, OnText onDone, OnError onError) {
  // The caller's mode wins over the API setting unless it is `UseApiSetting`.
  const bool mayRetry =
      retries.mode == RetryMode::UseApiSetting ? retries.shouldRetryByApiSetting : retries.mode == RetryMode::Enabled;
  auto whole = std::make_shared<RetryTextRequest>();
  whole->request = std::move(request);
  whole->retries = retries;
  whole->fallbackTimeout = fallbackTimeout;
  // A maximum of 0 or less still gives one attempt.
  whole->attemptLimit = mayRetry ? std::max(retries.maxAttempts, 1) : 1;
  whole->retryMetadataEnabled = mayRetry;
  if (mayRetry && retries.enableIdempotency) {
    // Chosen once here rather than in each attempt, because a new key would make a repetition look
    // like a new request. A key from the caller is kept, so it can even span several calls.
    whole->idempotencyKey = retries.idempotencyKey.empty() ? NewRandomId() : retries.idempotencyKey;
  }
  whole->onRetry = std::move(onRetry);
  whole->onDone = std::move(onDone);
  whole->onError = std::move(onError);
  whole->StartAttempt();
}

bool VelorHttpClient::DownloadBytes(Download download, std::function<void(const Progress&)> onProgress,
                                    std::function<void(DownloadResponse)> onDone, OnError onError) {
  VelorHttpClientBehaviour* behaviour = VelorHttpClientBehaviour::Ensure();
  if (!behaviour) return false;
  behaviour->Send(
      {.url = std::move(download.url),
       .headers = std::move(download.headers),
       .requestClass = download.requestClass,
       .timeout = download.connectTimeout,
       .stallTimeout = std::max(download.stallTimeout, Duration(1)),
       .largestBody = download.largestBody},
      [onDone = std::move(onDone), onError = std::move(onError)](Outcome outcome) {
        if (outcome.error != ErrorType::None) {
          if (onError) onError(ErrorOf(outcome));
        } else if (onDone) {
          onDone({std::move(outcome.body), outcome.elapsedMs, outcome.backend, outcome.usedFallback});
        }
      },
      std::move(onProgress));
  return true;
}

void VelorHttpClient::RegisterBridge() {
  VelorHttpClientBridge::RequestTextHandler = [](const std::string& method, const std::string& url,
                                                 const http::Headers& headers, const std::string& bodyJson,
                                                 Duration timeout, OnText onDone, OnError onError) {
    const auto* const name =
        std::ranges::find_if(methodMembers, [&](const char* known) { return http::IsSame(known, method); });
    // A method name that isn't in the list is sent as Get.
    const bool isKnown = name != std::end(methodMembers);
    RequestText({.method = isKnown ? static_cast<http::Method>(name - methodMembers) : http::Method::Get,
                 .url = url,
                 .headers = headers,
                 .bodyJson = bodyJson},
                timeout, std::move(onDone), std::move(onError));
  };
}

// Both signs are needed: a 202 without this text is a normal answer. The case of the text doesn't
// matter.
bool VelorHttpClient::IsAlreadyProcessing(const TextResponse& response) {
  return response.statusCode == 202 && strcasestr(response.bodyText.c_str(), "already_processing");
}

bool VelorHttpClient::IsNativeBackendEnabled() {
  try {
    return VelorServices::Setting().useNativeHttpBackendAndroid;
  } catch (const veloria::Error&) {
    return false;  // the back end's settings can't be read; the request fails later, with a better error message
  }
}

// Accepts limits in either order and treats negative ones as 0: 800 and 300 give `Range(300,
// 801)`. The generator is created at the first call and seeded from a random id, so that the
// pauses differ from one run of the game to the next.
int VelorHttpClient::GetRandomJitter(int minMs, int maxMs) {
  static Random random(std::hash<std::string>()(NewRandomId()));
  const auto [low, high] = std::minmax({std::max(minMs, 0), std::max(maxMs, 0)});
  return random.Range(low, high + 1);
}

}  // namespace veloria
