#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace veloria {

struct MadePack {
  std::filesystem::path file;
  std::vector<std::string> leftOut;  // files in the pack's folder that the pack doesn't use
};

// Makes a content pack from a folder, and writes it below `target`. The pack contains the folder's pack.json and
// templates, and the files that these name, from the folder or the game's assets. Throws Error with file and place for
// anything that the game couldn't open.
MadePack MakePack(const std::filesystem::path& folder, const std::filesystem::path& assets,
                  const std::filesystem::path& target);

}  // namespace veloria
