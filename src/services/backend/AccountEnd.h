#pragma once

#include <functional>

namespace veloria {

// Removes everything that this device knows about the player. The settings for language, sound and effects stay. `keep`
// writes what the next start must know.
void ForgetPlayer(const std::function<void()>& keep = {});

// Removes the player's data and starts the game anew. The start signs in to the account that the device has now.
void StartAnew(const std::function<void()>& keep = {});

// The name of the preference that is set when this device has lost its account, and deleted when the player was told
// so.
inline constexpr const char* accountIsLost = "account_is_lost";

}  // namespace veloria
