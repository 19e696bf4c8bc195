#pragma once

#include "base/SeldomLog.h"
#include "models/json/Model.h"

namespace veloria::models {

// No room holds a text beyond this length; a peer that announces one is not believed.
inline constexpr std::size_t longestPackedText = 4 << 20;

// The form in which room and player properties, room notices and saved offline games hold a text: Base64 of its length
// (4 bytes, the lowest first) and its gzip data.
std::string Compress(std::string_view text);
// Throws Error when the value is damaged or its text longer than `longest`.
std::string Decompress(std::string_view packed, std::size_t longest = longestPackedText);

// A record in that form, or the packed text "null" for none. Empty when that fails, which is logged.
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

// The record of a packed value. None for a packed null and for a value that can't be read, which is logged.
template <Model T>
std::optional<T> Deserialize(std::string_view packed, std::size_t longest = longestPackedText) {
  std::optional<T> model;
  log::Guard("Deserialize", [&] { model = FromJson<T>(Decompress(packed, longest)); }, log::WriteSeldom);
  return model;
}

}  // namespace veloria::models
