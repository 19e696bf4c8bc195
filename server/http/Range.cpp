/*
 * Turns a "Range" header into byte positions; the header's last byte is inclusive, while the
 * resulting end is exclusive and cut to the file's size.
 */
#include "server/http/Range.h"

#include <algorithm>
#include <charconv>

namespace veloria::server {

namespace {

// The whole text must be digits, so "", "12x" and the "4,9-12" left over from a list of ranges
// give nothing.
std::optional<std::uint64_t> ReadCount(std::string_view text) {
  std::uint64_t count = 0;
  const auto read = std::from_chars(text.data(), text.data() + text.size(), count);
  if (text.empty() || read.ec != std::errc() || read.ptr != text.data() + text.size()) return std::nullopt;
  return count;
}

}  // namespace

std::optional<Range> ReadRange(std::string_view header, std::uint64_t size) {
  constexpr std::string_view unit = "bytes=";
  const std::size_t dash = header.find('-');
  if (!header.starts_with(unit) || dash == std::string_view::npos) return std::nullopt;
  const std::string_view first = header.substr(unit.size(), dash - unit.size());
  const std::string_view last = header.substr(dash + 1);
  const auto begin = ReadCount(first);
  const auto end = ReadCount(last);
  // Without a first number the file's last bytes are meant: "bytes=-500" of 2000 gives 1500 to
  // 2000.
  if (first.empty() && end) return Range{size - std::min(*end, size), size};
  if (!begin || (!last.empty() && (!end || *end < *begin))) return std::nullopt;
  if (*begin >= size) return Range{size, size};
  // Cutting before adding 1 keeps the largest number from overflowing.
  return Range{*begin, end ? std::min(*end, size - 1) + 1 : size};
}

}  // namespace veloria::server
