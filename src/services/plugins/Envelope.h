#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "base/Json.h"
#include "http/Client.h"

namespace veloria {

// The file storage and the push service answer in one form: {"status", "data": {"result", "server_time"}}, or
// {"status": false, "message"} after a failure.
struct EnvelopeError {
  int statusCode = 0;  // 0: no reply came
  bool Status = false;
  std::string Message;
};

struct EnvelopeResult {
  Json result;
  std::int64_t serverTime = 0;  // milliseconds since 1970 (UTC)
};

// Sends one request; a try without a reply is repeated at once, `maxRetries` times. One of the callbacks is called,
// both when `onResult` throws over the result. `name` stands in the log; the address doesn't, since it may hold a
// secret.
void SendEnveloped(const std::string& name, http::Request request, int maxRetries,
                   std::function<void(const EnvelopeResult&)> onResult,
                   std::function<void(const EnvelopeError&)> onError);

}  // namespace veloria
