#pragma once

#include <functional>

namespace veloria {

// Forgets the player of this device, but not his language, and starts the game anew, which signs in to whatever account
// the device has now.
// `keep` writes what the next start must still know.
void StartAnew(const std::function<void()>& keep = {});

}  // namespace veloria
