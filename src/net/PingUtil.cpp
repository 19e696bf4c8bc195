#include "net/PingUtil.h"

#include <algorithm>
#include <cmath>

namespace veloria::net {

void PingUtil::SetLastPing(std::int64_t received, std::int64_t sent) {
  // The time in a ping's answer was written by the other side and may be wrong, so the calculated delay can be any
  // number.
  const auto sample = static_cast<float>(std::abs(static_cast<double>(received) - static_cast<double>(sent)));
  lastPing_ = static_cast<std::int16_t>(std::min(0.2f * sample + 0.8f * static_cast<float>(lastPing_), 32767.0f));
}

}  // namespace veloria::net
