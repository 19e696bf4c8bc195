#pragma once

#include <string>
#include <string_view>

namespace veloria {

// The 32 bytes of a text's SHA-256 hash.
std::string Sha256(std::string_view text);

}  // namespace veloria
