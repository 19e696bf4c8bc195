#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace veloria {

struct MadePack {
  std::filesystem::path file;
  // The files in the folder of a content pack that weren't put into the pack, because nothing uses them.
  std::vector<std::string> leftOut;
};

// Makes a content pack, a file with new pictures and other contents for the game, and writes it into the folder
// `target`. The pack contains the pack.json and the templates of `folder`, and all files that these use, from `folder`
// or from the game's assets. If the game couldn't open something in it, throws Error that names the file and the place.
MadePack MakePack(const std::filesystem::path& folder, const std::filesystem::path& assets,
                  const std::filesystem::path& target);

}  // namespace veloria
