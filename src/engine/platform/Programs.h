#pragma once

#include <sys/types.h>

#include <optional>
#include <string>
#include <vector>

namespace veloria {

// Starts another program without a shell. `words` holds the program's name, followed by its arguments. Gives nothing if
// there is no such program. Otherwise the caller must wait for the program's end.
std::optional<pid_t> StartProgram(std::vector<std::string> words);

// Runs another program and waits for its end. The result tells whether it has succeeded.
bool RunProgram(std::vector<std::string> words);

}  // namespace veloria
