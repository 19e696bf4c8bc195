#pragma once

#include <filesystem>

namespace veloria {

// The folder in which the running program lies.
const std::filesystem::path& ProgramFolder();

// The folder that holds `assets` and `server`. An installed program has them beside itself; otherwise this is the
// source tree.
const std::filesystem::path& RootFolder();

}  // namespace veloria
