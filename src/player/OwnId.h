#pragma once

#include <string>

namespace veloria {

// The id by which the services and other players know this player. It is empty until the player has an account.
std::string OwnId();

}  // namespace veloria
