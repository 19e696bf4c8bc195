#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace veloria::server {

// A part of what an address holds: from `begin` up to, but not including, `end`.
struct Range {
  std::uint64_t begin = 0;
  std::uint64_t end = 0;
  bool operator==(const Range&) const = default;
};

// The part that a "Range" header asks for, of content with this size; the part is empty when it would begin behind the
// end. Gives nothing for a header that doesn't ask for a single range of bytes: then everything is sent.
std::optional<Range> ReadRange(std::string_view header, std::uint64_t size);

}  // namespace veloria::server
