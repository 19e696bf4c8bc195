#pragma once

#include "base/SeldomLog.h"
#include "models/json/Model.h"

namespace veloria::models {

// The length of the longest text that may be packed. No room needs more, so a packed value that claims to be longer is
// refused before it is unpacked.
inline constexpr std::size_t longestPackedText = 4 << 20;

// Packs a text as it lies in properties of rooms and players, in room notices and in saved offline games: Base64 of its
// length (4 bytes, the lowest first) and of its gzip data.
std::string Compress(std::string_view text);
// Unpacks a text that `Compress` has packed. Throws Error if the value is damaged, or if its text is longer than
// `longest`.
std::string Decompress(std::string_view packed, std::size_t longest = longestPackedText);

// Writes and packs a record. No record becomes the packed text "null". A failure is logged, and the result is empty.
template <Model T>
std::string Serialize(const std::optional<T>& model) {
  std::string packed;
  log::Guard("Serialize", [&] { packed = Compress(model ? ToString(*model) : "null"); });
  return packed;
}
template <Model T>
std::string Serialize(const T& model) {
  std::string packed;
  log::Guard("Serialize", [&] { packed = Compress(ToString(model)); });
  return packed;
}

// Unpacks and reads a record. Gives nothing for a packed null, and also for a value that can't be read, which is
// logged.
template <Model T>
std::optional<T> Deserialize(std::string_view packed, std::size_t longest = longestPackedText) {
  std::optional<T> model;
  log::Guard("Deserialize", [&] { model = FromJson<T>(Decompress(packed, longest)); }, log::WriteSeldom);
  return model;
}

}  // namespace veloria::models
