#pragma once

#include "Person.h"

namespace veloria {

// The main function of a game's process: carries out the driver's orders until it is told to end. Returns the exit
// code.
int PlayAs(const PersonSettings& settings, Channel& driver);

}  // namespace veloria
