#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace veloria {

struct MadePack {
  std::filesystem::path file;
  std::vector<std::string> leftOut;  // files of the folder that nobody names
};

// Makes the content pack of a folder below `target`: its pack.json and templates, and what these name of the files
// beside them and of the game's assets. Throws Error with file and place for what the game couldn't open.
MadePack MakePack(const std::filesystem::path& folder, const std::filesystem::path& assets,
                  const std::filesystem::path& target);

}  // namespace veloria
