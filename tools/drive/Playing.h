#pragma once

#include "Person.h"

namespace veloria {

// The main function of a game's process. It carries out the test driver's orders until it is told to end, and returns
// the exit code.
int PlayAs(const PersonSettings& settings, Channel& driver);

}  // namespace veloria
