#pragma once

#include <string>

#include "base/Log.h"
#include "net/http/Client.h"

namespace veloria::http {

// Whether a request has failed because no server answered. Replies that report an error don't count.
bool IsSilence(ErrorType error);

// Remembers which servers don't answer at the moment. The log mentions each outage only once, even if the game sends
// many requests to the same server. Must be used on the main thread.
class Outages {
 public:
  static void NoteReply(const std::string& url, const Reply& reply);
  static bool Has(const std::string& host);
};

// The log level for messages about failed requests. Usually they are warnings. While a server doesn't answer, they are
// less important, because the log has already told of the outage.
log::Level FailureLevel();

}  // namespace veloria::http
