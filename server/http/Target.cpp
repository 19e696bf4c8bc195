/*
 * Splits a request's address at its first "?" and fills in path and query. The text is cut at "&"
 * and "=" before Decode runs, so an encoded "%26" stays part of its value. Broken encoding throws
 * BadTarget, when the request may already be partly filled.
 */
#include "server/http/Target.h"

#include <charconv>

namespace veloria::server {

namespace {

// Undoes percent-encoding; in a query "+" stands for a blank.
std::string Decode(std::string_view text, bool query) {
  std::string decoded;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '%') {
      unsigned char byte = 0;
      const char* digits = text.data() + i + 1;
      // Two hexadecimal digits must follow: "%4" at the end and "%4x" both throw.
      if (i + 2 >= text.size() || std::from_chars(digits, digits + 2, byte, 16).ptr != digits + 2) {
        throw BadTarget("Broken percent-encoding in an address");
      }
      decoded += static_cast<char>(byte);
      i += 2;
    } else {
      decoded += query && text[i] == '+' ? ' ' : text[i];
    }
  }
  return decoded;
}

}  // namespace

void ReadTarget(std::string_view target, HttpRequest& request) {
  const std::size_t mark = target.find('?');
  request.path = Decode(target.substr(0, mark), false);
  if (!request.path.starts_with('/')) throw BadTarget("An address must begin with a slash");
  if (mark == std::string_view::npos) return;
  std::string_view rest = target.substr(mark + 1);
  while (!rest.empty()) {
    const std::string_view pair = rest.substr(0, rest.find('&'));
    rest.remove_prefix(std::min(rest.size(), pair.size() + 1));
    const std::size_t equals = std::min(pair.find('='), pair.size());
    const std::string_view value = pair.substr(std::min(pair.size(), equals + 1));
    // A name without "=" gets an empty value, and of repeated names the last one counts.
    request.query[Decode(pair.substr(0, equals), true)] = Decode(value, true);
  }
}

}  // namespace veloria::server
