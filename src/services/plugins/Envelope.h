#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "base/Json.h"
#include "http/Client.h"

namespace veloria {

// The file storage and the push service answer in the same form: {"status", "data": {"result", "server_time"}}, and
// after a failure {"status": false, "message"}.
struct EnvelopeError {
  int statusCode = 0;  // the HTTP status; 0 if no answer came
  bool Status = false;
  std::string Message;
};

struct EnvelopeResult {
  Json result;
  std::int64_t serverTime = 0;  // the service's time, in milliseconds since 1970 (UTC)
};

// Sends a request. If no answer comes, it is repeated at once, up to `maxRetries` times. Then one of the functions is
// called; if `onResult` throws, `onError` is called, too. The log contains `name`, but not the address, which may hold
// a secret.
void SendEnveloped(const std::string& name, http::Request request, int maxRetries,
                   std::function<void(const EnvelopeResult&)> onResult,
                   std::function<void(const EnvelopeError&)> onError);

}  // namespace veloria
