/*
 * Finds or replaces a header by a linear search in which the first match counts, and
 * percent-encodes text byte by byte.
 */
#include "net/http/Client.h"

#include <cctype>

#include "net/http/Decoding.h"

namespace veloria::http {

void SetHeader(Headers& headers, std::string_view name, std::string value) {
  for (auto& [present, old] : headers) {
    if (IsSame(present, name)) {
      old = std::move(value);
      return;
    }
  }
  headers.emplace_back(name, std::move(value));
}

const std::string* FindHeader(const Headers& headers, std::string_view name) {
  for (const auto& [present, value] : headers) {
    if (IsSame(present, name)) return &value;
  }
  return nullptr;
}

std::string Escape(std::string_view text) {
  constexpr char digits[] = "0123456789ABCDEF";
  std::string escaped;
  for (const char c : text) {
    const auto byte = static_cast<unsigned char>(c);
    // Bytes from 128 on are escaped whatever the locale calls a letter, so each byte of a UTF-8
    // sequence is encoded by itself.
    if (byte < 128 && (std::isalnum(byte) || std::string_view("-_.~").find(c) != std::string_view::npos)) {
      escaped += c;
    } else {
      // A space is 0x20, so its halves 2 and 0 give "%20".
      escaped += {'%', digits[byte >> 4], digits[byte & 15]};
    }
  }
  return escaped;
}

}  // namespace veloria::http
