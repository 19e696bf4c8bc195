#pragma once

#include <functional>

namespace veloria {

// Forgets the player of this device, but not what its settings say of language, sound and effects. `keep` writes what
// the next start must still know.
void ForgetPlayer(const std::function<void()>& keep = {});

// Forgets him and starts the game anew, which signs in to whatever account the device has now.
void StartAnew(const std::function<void()>& keep = {});

// The preference that is there after this until the player has read that this device has lost his account.
inline constexpr const char* accountIsLost = "account_is_lost";

}  // namespace veloria
