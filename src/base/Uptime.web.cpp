#include "base/Uptime.h"

namespace veloria {

// A page's own clock may stand still while the phone sleeps. The phone's date goes on.
std::chrono::nanoseconds Uptime() { return std::chrono::system_clock::now().time_since_epoch(); }

}  // namespace veloria
