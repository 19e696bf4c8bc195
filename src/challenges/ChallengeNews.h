#pragma once

#include <string>

namespace veloria {

// Tells for a moment, also at the table, that a step of the challenge is done. `description` is that of the step:
// English, "_", Persian.
void TellOfStep(const std::string& description);

}  // namespace veloria
