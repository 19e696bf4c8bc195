#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace veloria {

struct MadePack {
  std::filesystem::path file;
  std::vector<std::string> leftOut;  // files of the folder that the pack doesn't use
};

// Makes the content pack of a folder below `target`: its pack.json and templates, and the files beside them and in the
// game's assets that these name. Throws Error with file and place for anything that the game couldn't open.
MadePack MakePack(const std::filesystem::path& folder, const std::filesystem::path& assets,
                  const std::filesystem::path& target);

}  // namespace veloria
