#pragma once

#include <string>

#include "base/Log.h"
#include "http/Client.h"

namespace veloria::http {

// Whether an error means that no server has answered at all.
bool IsSilence(ErrorType error);

// The servers that don't answer at present. The log tells of each outage once, so code that asks a server again and
// again needn't log every failure. Must be used on the main thread.
class Outages {
 public:
  static void Hear(const std::string& url, const Reply& reply);
  static bool Has(const std::string& host);
};

// The level at which the log tells of a failure that an outage may have caused: the log has told of the outage already.
log::Level FailureLevel();

}  // namespace veloria::http
