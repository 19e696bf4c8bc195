#pragma once

#include "Person.h"

namespace veloria {

// The main function of the process in which a simulated player's game runs. It carries out the test driver's orders
// until the driver ends it, and returns the exit code.
int PlayAs(const PersonSettings& settings, Channel& driver);

}  // namespace veloria
