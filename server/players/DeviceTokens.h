#pragma once

#include <string>

#include "server/Core.h"

namespace veloria::server::players {

// Tokens for the services beside the game's own interface, such as "files". Nothing is stored for them: a token
// contains the player and its end, and its signature is only valid as long as the player keeps the device.

// Checks a registration {"client_id", "device_id", "expired_at" in days} and returns the token for it.
std::string RegisterDevice(Core& core, const std::string& service, const Json& registration);

// The player to whom a token belongs; refuses when it isn't valid.
std::string OfDeviceToken(Core& core, const std::string& service, const std::string& token);

}  // namespace veloria::server::players
