/*
 * Sends one request, repeats it while the connection fails, and unpacks the JSON answer for the
 * caller. SendEnveloped fills an Exchange and starts Try; each reply comes back to Handle, which
 * tries again, passes on the result or ends in Fail.
 */
#include "services/plugins/Envelope.h"

#include "base/Error.h"
#include "base/Log.h"
#include "net/http/Outages.h"
#include "services/http/StatusName.h"
#include "services/http/VelorHttpClient.h"
#include "services/http/VelorHttpClientBehaviour.h"

namespace veloria {

namespace {

// The state of one request over all its attempts. The reply callback holds a shared pointer to it,
// so it lives until the last reply is handled.
struct Exchange : std::enable_shared_from_this<Exchange> {
  std::string name;
  http::Request request;
  int maxRetries = 0;
  std::function<void(const EnvelopeResult&)> onResult;
  std::function<void(const EnvelopeError&)> onError;
  int retries = 0;

  void Try() {
    VelorHttpClientBehaviour* behaviour = VelorHttpClientBehaviour::Ensure();
    if (behaviour) {
      behaviour->Current().Send(request, [self = shared_from_this()](http::Reply reply) { self->Handle(reply); });
    }
  }

  // Only a failed connection leads to a repeat; an answer with a bad HTTP status is final. With
  // `maxRetries` 2 the request is sent at most three times, and the log counts the repeats as 0
  // and 1.
  void Handle(const http::Reply& reply) {
    if (reply.error != http::ErrorType::None && retries < maxRetries) {
      log::Info(name + ": Request on Retry " + std::to_string(retries++) + " - Error: " + reply.message);
      Try();
      return;
    }
    if (reply.error != http::ErrorType::None) {
      return Fail({0, false, reply.message}, http::IsSilence(reply.error) ? log::Level::Info : log::Level::Error);
    }
    if (reply.status != 200) return Fail(ReadError(reply));
    // The block also covers `onResult`, so an exception from the caller's own code reaches
    // `onError` with status 200.
    try {
      const Json body = Json::Parse(reply.body);
      const Json& data = body["data"];
      onResult({data["result"], data.GetChecked("server_time", std::int64_t{0})});
    } catch (const std::exception& error) {
      Fail({reply.status, false, error.what()});
    }
  }

  // Reads the error message in a failed answer of the file storage or the push service, if there is one.
  static EnvelopeError ReadError(const http::Reply& reply) {
    try {
      const Json body = Json::Parse(reply.body);
      if (body.IsRecord()) return {reply.status, body.GetChecked("status", false), body.GetChecked("message", "")};
    } catch (const Error&) {
      // Ignores an answer that is no JSON, such as the error page of a proxy.
    }
    // Reached if the answer is no JSON or no record; then the name of the HTTP status serves as
    // the message.
    return {reply.status, false, StatusName(reply.status)};
  }

  void Fail(const EnvelopeError& error, log::Level level = log::Level::Error) {
    log::Write(level, name + ": " + error.Message);
    if (onError) onError(error);
  }
};

}  // namespace

void SendEnveloped(const std::string& name, http::Request request, int maxRetries,
                   std::function<void(const EnvelopeResult&)> onResult,
                   std::function<void(const EnvelopeError&)> onError) {
  // Must be owned by a shared pointer before Try runs, because Try calls shared_from_this.
  const auto exchange = std::make_shared<Exchange>();
  exchange->name = name;
  exchange->request = std::move(request);
  exchange->maxRetries = maxRetries;
  exchange->onResult = std::move(onResult);
  exchange->onError = std::move(onError);
  exchange->Try();
}

}  // namespace veloria
