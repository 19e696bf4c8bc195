#pragma once

#include <map>
#include <string>
#include <string_view>

#include "base/Json.h"

namespace veloria::packs {

// A content pack, which is a file that adds things such as honour cups to the game. `record` describes these things,
// and names their pictures and sounds. The file is compressed JSON, so a damaged one can't be opened.
struct PackFile {
  Json record;
  // The pictures and sounds of the pack, by the names that `record` gives them.
  std::map<std::string, std::string> files;

  std::string Write() const;
  // Reads a pack from the bytes of its file. Throws Error if they are damaged or aren't a pack.
  static PackFile Read(std::string_view bytes);
};

}  // namespace veloria::packs
