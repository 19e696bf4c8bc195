#pragma once

#include "Person.h"

namespace veloria {

// The life of a game's process: does the driver's orders until it is told to leave. Returns the exit code.
int PlayAs(const PersonSettings& settings, Channel& driver);

}  // namespace veloria
