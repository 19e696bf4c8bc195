#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace veloria {

// Adds a text in quotes to JSON. Bytes that are no UTF-8 are replaced, since nobody could read any of the JSON around
// them.
void AppendJsonText(std::string& json, std::string_view text);

std::string EncodeBase64(std::string_view bytes);

// Throws Error when the text is not Base64.
std::string DecodeBase64(std::string_view text);

std::string Gzip(std::string_view bytes);

// Throws Error when the data are damaged or would unpack to more than `limit` bytes.
std::string Gunzip(std::string_view packed, std::size_t limit);
// The same for deflate data.
std::string Inflate(std::string_view packed, std::size_t limit);

}  // namespace veloria
