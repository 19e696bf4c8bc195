#pragma once

#include <algorithm>

#include "base/Error.h"
#include "models/json/Packing.h"
#include "server/configuration/Limits.h"

namespace veloria::server {

// Unpacks a record that a member of a room has packed. Returns nothing when it can't be read or holds too much: a few
// packed bytes can become a huge record, and reading that would hold up everybody's games.
template <models::Model Record>
std::optional<Record> Unpack(std::string_view packed, std::size_t longest = limits::roomRecord) {
  std::optional<Record> record;
  const auto read = [&] {
    const std::string text = models::Decompress(packed, longest);
    const bool isFull =
        std::ranges::count(text, '{') > limits::roomRecords || std::ranges::count(text, ',') > limits::roomValues;
    if (isFull) throw Error("a record that holds too much");
    record = models::FromJson<Record>(text);
  };
  log::Guard("Unpack", read, log::WriteSeldom);
  return record;
}

}  // namespace veloria::server
