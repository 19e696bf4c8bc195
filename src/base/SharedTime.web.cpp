#include "base/SharedTime.h"

namespace veloria {

// No test shares the time of a browser: there the clock always tells the real time.
SharedTime::Guest::Guest() = default;
SharedTime::Guest::~Guest() = default;

}  // namespace veloria
