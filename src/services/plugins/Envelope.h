#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "base/Json.h"
#include "net/http/Client.h"

namespace veloria {

// The file storage and the push service answer with JSON of the same form: {"status", "data": {"result",
// "server_time"}}, or {"status": false, "message"} after a failure.
struct EnvelopeError {
  int statusCode = 0;  // the HTTP status of the service's answer; 0 if no answer came
  bool Status = false;
  std::string Message;
};

struct EnvelopeResult {
  Json result;
  std::int64_t serverTime = 0;  // the time on the service's clock, in milliseconds since 1970 (UTC)
};

// Sends a request to the file storage or the push service. If no answer comes, the request is repeated up to
// `maxRetries` times. In the end `onResult` or `onError` is called; if `onResult` throws, `onError` is called, too. The
// log shows `name` instead of the address, which may contain a secret.
void SendEnveloped(const std::string& name, http::Request request, int maxRetries,
                   std::function<void(const EnvelopeResult&)> onResult,
                   std::function<void(const EnvelopeError&)> onError);

}  // namespace veloria
