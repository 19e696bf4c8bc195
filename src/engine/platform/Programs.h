#pragma once

#include <sys/types.h>

#include <optional>
#include <string>
#include <vector>

namespace veloria {

// Starts another program with these words, the first of which is its name. No shell sees them. Nothing when there is no
// such program; else the caller has to wait for its end.
std::optional<pid_t> StartProgram(std::vector<std::string> words);

// The same, and waits for its end: whether it succeeded.
bool RunProgram(std::vector<std::string> words);

}  // namespace veloria
