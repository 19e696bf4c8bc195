#pragma once

#include "base/SeldomLog.h"
#include "models/json/Model.h"

namespace veloria::models {

// The greatest length of a text that may be compressed. No record is longer, so compressed data that claims to hold a
// longer text is refused before it is unpacked.
inline constexpr std::size_t longestPackedText = 4 << 20;

// Compresses a text for the properties of rooms and players, for messages in rooms and for saved offline games. The
// result is Base64 of the text's length (4 bytes, the lowest first) and its gzip data.
std::string Compress(std::string_view text);
// Unpacks a text that `Compress` has packed. Throws Error if the value is damaged, or if its text is longer than
// `longest`.
std::string Decompress(std::string_view packed, std::size_t longest = longestPackedText);

// Writes a record as JSON and compresses it. A missing record becomes the compressed text "null". A failure is logged,
// and the result is empty.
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

// Unpacks and reads a compressed record. Gives nothing if it is null, and also if it can't be read, which is logged.
template <Model T>
std::optional<T> Deserialize(std::string_view packed, std::size_t longest = longestPackedText) {
  std::optional<T> model;
  log::Guard("Deserialize", [&] { model = FromJson<T>(Decompress(packed, longest)); }, log::WriteSeldom);
  return model;
}

}  // namespace veloria::models
