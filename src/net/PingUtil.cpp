#include "net/PingUtil.h"

#include <algorithm>
#include <cmath>

namespace veloria::net {

void PingUtil::SetLastPing(std::int64_t received, std::int64_t sent) {
  // The time at which the ping was sent is read from the server's answer, and may be wrong. So the calculated delay can
  // be any number, and must be limited.
  const auto sample = static_cast<float>(std::abs(static_cast<double>(received) - static_cast<double>(sent)));
  lastPing_ = static_cast<std::int16_t>(std::min(0.2f * sample + 0.8f * static_cast<float>(lastPing_), 32767.0f));
}

}  // namespace veloria::net
