#pragma once

#include <chrono>
#include <functional>
#include <memory>

namespace veloria {

// Lets the browser do some work when this time has passed, unless `owner` is gone by then. There is only a version for
// browsers, because other systems have threads that can wait.
void DoLater(std::chrono::milliseconds pause, std::weak_ptr<void> owner, std::function<void()> work);

}  // namespace veloria
