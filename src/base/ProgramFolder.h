#pragma once

#include <filesystem>

namespace veloria {

// Where the running program lies.
const std::filesystem::path& ProgramFolder();

// The folder with `assets` and `server`: the program's own in an installed copy, else the source tree.
const std::filesystem::path& RootFolder();

}  // namespace veloria
