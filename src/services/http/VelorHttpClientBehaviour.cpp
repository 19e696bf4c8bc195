/*
 * Sends HTTP requests through one of two clients and hands the result to the caller as an
 * `Outcome`. `Ensure` creates the component that owns both clients. `Send` wraps the caller's
 * function and picks the native client or `SendCurrent`; if the native one ends with a plugin
 * failure, the same request goes through `SendCurrent` as well. Results are logged before they are
 * passed on. `Shutdown` drops both clients, and from then on `Ensure` gives null for that
 * component.
 */
#include "services/http/VelorHttpClientBehaviour.h"

#include "base/Log.h"
#include "engine/World.h"
#include "services/http/StatusName.h"
#include "services/http/VelorHttpClient.h"

namespace veloria {

namespace {

constexpr const char* objectName = "VelorHttpClient";

// A short form of the headers that mark a repeated request. It is enough to find the request in the server's log.
std::string RetrySuffix(const http::Headers& headers) {
  std::string suffix;
  if (const auto* attempt = http::FindHeader(headers, "X-Client-Retry-Attempt")) suffix += " clientRetry=" + *attempt;
  if (const auto* id = http::FindHeader(headers, "X-Client-Request-Id")) {
    suffix += " clientRequestId=" + id->substr(0, 8);
  }
  if (const auto* key = http::FindHeader(headers, "Idempotency-Key")) suffix += " idempotencyKey=" + key->substr(0, 8);
  return suffix;
}

void LogResult(const http::Request& request, const Outcome& outcome) {
  const bool isGood = outcome.error == http::ErrorType::None;
  const std::string decoded =
      isGood && outcome.backend == "Current" ? " decodedResponseBytes=" + std::to_string(outcome.body.size()) : "";
  log::Info("VelorHttpClient [" + outcome.backend + "] host=" + http::HostOf(request.url) + " url=" + request.url +
            " status=" + std::to_string(outcome.status) + " error=" + NameOf(outcome.error) + " requestBytes=" +
            std::to_string(request.body.size()) + " responseBytes=" + std::to_string(outcome.receivedBytes) + decoded +
            " elapsedMs=" + std::to_string(outcome.elapsedMs) +
            " fallback=" + (outcome.usedFallback ? "True" : "False") + RetrySuffix(request.headers));
}

}  // namespace

VelorHttpClientBehaviour* VelorHttpClientBehaviour::Ensure() {
  static Ref<VelorHttpClientBehaviour> last;
  World& world = World::Get();
  if (!last) {
    if (world.HasQuit()) return nullptr;
    Object& object = Object::Create(objectName);
    world.Keep(object);
    last = &object.Add<VelorHttpClientBehaviour>();
  }
  // The component can outlive its clients: after `Shutdown`, `current_` is empty, and null tells
  // the caller that nothing can be sent.
  return last->current_ ? &*last : nullptr;
}

void VelorHttpClientBehaviour::Awake() {
  current_ = std::make_unique<http::Client>(World::Get().queue);
  native_ = std::make_unique<NativeHttp>(World::Get().queue);
}

// May run twice, on quitting and on destruction; resetting an empty pointer does nothing.
void VelorHttpClientBehaviour::Shutdown() {
  current_.reset();
  native_.reset();
}

void VelorHttpClientBehaviour::Send(http::Request request, OnOutcome onOutcome,
                                    std::function<void(const http::Progress&)> onProgress) {
  // Wrapped before the client is chosen, so that an exception from the caller's function is caught
  // on both paths and after a fallback.
  onOutcome = [onOutcome = std::move(onOutcome)](Outcome outcome) {
    log::Guard("VelorHttpClient callback exception", [&] { onOutcome(std::move(outcome)); });
  };
  if (!VelorHttpClient::IsNativeBackendEnabled()) {
    SendCurrent(std::move(request), std::move(onOutcome), std::move(onProgress), false);
    return;
  }
  // The callback keeps copies of the request and both functions, because a fallback needs them
  // again later.
  native_->Send(
      request,
      [this, request, onOutcome, onProgress](Outcome outcome) {
        LogResult(request, outcome);
        // The native attempt is already logged here, so a request that falls back leaves two log
        // entries. Errors of other kinds go to the caller without a second attempt.
        if (outcome.error == http::ErrorType::PluginFailure) {
          SendCurrent(request, onOutcome, onProgress, true);
        } else {
          onOutcome(std::move(outcome));
        }
      },
      onProgress);
}

void VelorHttpClientBehaviour::SendCurrent(http::Request request, OnOutcome onOutcome,
                                           std::function<void(const http::Progress&)> onProgress, bool usedFallback) {
  auto shared = std::make_shared<const http::Request>(std::move(request));
  current_->Send(
      *shared,
      [shared, onOutcome = std::move(onOutcome), usedFallback](http::Reply reply) {
        Outcome outcome{std::move(reply)};
        outcome.usedFallback = usedFallback;
        const bool isSuccess = outcome.status >= 200 && outcome.status <= 299;
        // A download answered with 404 and no transport error becomes `HttpStatus` here. Any other
        // request with 404 keeps the error `None`, so its caller must look at the status. This
        // comes before `LogResult`, so that the log shows the final error.
        if (shared->IsDownload() && outcome.error == http::ErrorType::None && !isSuccess) {
          outcome.error = http::ErrorType::HttpStatus;
          outcome.message = StatusName(outcome.status);
        }
        LogResult(*shared, outcome);
        onOutcome(std::move(outcome));
      },
      std::move(onProgress));
}

}  // namespace veloria
