#pragma once

#include <map>
#include <string>
#include <string_view>

#include "base/Json.h"

namespace veloria::packs {

// A content pack: a record of what it contains, with the pictures and sounds that the record names. The file is
// compressed JSON, so a damaged one can't be opened.
struct PackFile {
  Json record;
  std::map<std::string, std::string> files;  // by the names in the record

  std::string Write() const;
  // Throws Error if the bytes are damaged or are no pack.
  static PackFile Read(std::string_view bytes);
};

}  // namespace veloria::packs
