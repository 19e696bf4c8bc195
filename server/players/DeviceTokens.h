#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server::players {

// Tokens with which a device uses additional services, such as the file storage. They aren't stored: a token contains
// the player's id, the time when it expires, and a signature. It becomes invalid when the player changes to another
// device.

// Checks the registration of a device, a record with "client_id", "device_id" and "expired_at" (in days), and returns a
// token for it.
std::string RegisterDevice(Core& core, const std::string& service, const Json& registration);

// Returns the player to whom a token belongs; refuses the request when the token isn't valid.
std::string OfDeviceToken(Core& core, const std::string& service, const std::string& token);

}  // namespace veloria::server::players
