#pragma once

#include <string>

namespace veloria {

// By which the services and everybody else know this player; empty until he has an account.
std::string OwnId();

}  // namespace veloria
