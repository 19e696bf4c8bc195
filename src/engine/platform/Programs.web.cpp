#include "engine/platform/Programs.h"

namespace veloria {

// A page can't start programs.
std::optional<pid_t> StartProgram(std::vector<std::string>) { return std::nullopt; }
bool RunProgram(std::vector<std::string>) { return false; }

}  // namespace veloria
