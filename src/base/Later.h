#pragma once

#include <chrono>
#include <functional>
#include <memory>

namespace veloria {

// Lets the browser do some work when this time has passed, unless `owner` is gone by then. There is only a version for
// browsers, because other systems have threads that can wait.
void DoLater(std::chrono::milliseconds pause, std::weak_ptr<void> owner, std::function<void()> work);

// Does what is due by a simulated clock. Tests under Node.js need this, because no browser calls the game there.
void DoWhatIsDue();

}  // namespace veloria
