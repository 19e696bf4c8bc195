#pragma once

#include <filesystem>

namespace veloria {

// Makes the content pack of a folder: its pack.json and templates, and what these name of the files beside them and of
// the game's assets. Gives its file below `target`; throws Error with file and place for what the game couldn't open.
std::filesystem::path MakePack(const std::filesystem::path& folder, const std::filesystem::path& assets,
                               const std::filesystem::path& target);

}  // namespace veloria
