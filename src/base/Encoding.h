#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace veloria {

// Adds a text in quotes to JSON. Bytes that are not valid UTF-8 are replaced, because otherwise nobody could read the
// whole JSON text.
void AppendJsonText(std::string& json, std::string_view text);

std::string EncodeBase64(std::string_view bytes);

// Decodes a Base64 text. Throws Error if the text isn't Base64.
std::string DecodeBase64(std::string_view text);

std::string Gzip(std::string_view bytes);

// Unpacks gzip data. Throws Error if the data are damaged or would unpack to more than `limit` bytes.
std::string Gunzip(std::string_view packed, std::size_t limit);
// Unpacks deflate data. Throws Error if the data are damaged or would unpack to more than `limit` bytes.
std::string Inflate(std::string_view packed, std::size_t limit);

}  // namespace veloria
