#pragma once

#include "base/DateTime.h"

namespace veloria {

// Lets the device's clock go on from another moment as long as this object exists.
class PretendedTime {
 public:
  explicit PretendedTime(DateTime moment) { DateTime::SetOffset(moment.SecondsSince(DateTime::Now())); }
  ~PretendedTime() { DateTime::SetOffset(0); }
  PretendedTime(const PretendedTime&) = delete;
  PretendedTime& operator=(const PretendedTime&) = delete;
};

}  // namespace veloria
