#pragma once

#include <chrono>

namespace veloria {

// Lets the main thread's queue pause after so much work, and go on in the next frame. A page needs that, since there
// the main thread also does what other threads do elsewhere, such as reading downloaded pictures.
void SetLongestWork(std::chrono::nanoseconds longest);

}  // namespace veloria
