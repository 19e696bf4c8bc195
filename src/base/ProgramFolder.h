#pragma once

#include <filesystem>

namespace veloria {

// The folder in which the running program lies.
const std::filesystem::path& ProgramFolder();

// The folder that contains the folders `assets` and `server`. For an installed game it is the program's own folder, and
// for developers the source folder.
const std::filesystem::path& RootFolder();

}  // namespace veloria
