#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace veloria::server {

// A part of what an address holds: from `begin` up to, but without, `end`.
struct Range {
  std::uint64_t begin = 0;
  std::uint64_t end = 0;
  bool operator==(const Range&) const = default;
};

// What a header "Range" asks of so many bytes; the part is empty when it lies behind them. Nothing for what isn't one
// range of bytes: then all is sent.
std::optional<Range> ReadRange(std::string_view header, std::uint64_t size);

}  // namespace veloria::server
