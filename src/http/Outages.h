#pragma once

#include <string>

#include "http/Client.h"

namespace veloria::http {

// Whether an error means that no server has answered at all.
bool IsSilence(ErrorType error);

// The machines that give no answer at present. The log tells of each once, so whoever asks them again and again needn't
// complain about it. For the main thread.
class Outages {
 public:
  static void Hear(const std::string& url, const Reply& reply);
  static bool Has(const std::string& host);
};

}  // namespace veloria::http
