#pragma once

#include <functional>

namespace veloria {

// Deletes everything that this device has stored about the player, except the settings for language, sound and effects.
// Then `keep` is called, which can store values for the next start of the game.
void ForgetPlayer(const std::function<void()>& keep = {});

// Deletes the player's data from this device and restarts the game. The restart signs in to the account that now
// belongs to the device.
void StartAnew(const std::function<void()>& keep = {});

// The name of the stored flag that this device has lost its account. It is deleted once the player has been told so.
inline constexpr const char* accountIsLost = "account_is_lost";

}  // namespace veloria
