#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace veloria::server {

// A range of bytes in a file that is sent to a client: from `begin` up to, but not including, `end`.
struct Range {
  std::uint64_t begin = 0;
  std::uint64_t end = 0;
  bool operator==(const Range&) const = default;
};

// Reads which bytes of a file a client asks for by a "Range" header; `size` is that of the whole file. The range is
// empty when it would begin behind the file's end. Gives nothing if the header doesn't ask for exactly one range of
// bytes: then the whole file is sent.
std::optional<Range> ReadRange(std::string_view header, std::uint64_t size);

}  // namespace veloria::server
