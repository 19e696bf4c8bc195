#pragma once

#include <map>
#include <string>
#include <string_view>

#include "base/Json.h"

namespace veloria::packs {

// A content pack: a record of what it brings, and the pictures and sounds that the record names. As a file it is packed
// JSON, so a damaged one does not open.
struct PackFile {
  Json record;
  std::map<std::string, std::string> files;  // by the name that stands in the record

  std::string Write() const;
  // Throws Error when the bytes are damaged or no pack.
  static PackFile Read(std::string_view bytes);
};

}  // namespace veloria::packs
