/*
 * Turns the bytes of a reply into UTF-8 text in two independent steps. Unpack reads the list of
 * codings from its end and feeds the output of each step into the next. DecodeText then picks the
 * charset out of the content type and converts with iconv, and returns the bytes unchanged where
 * it can't convert.
 */
#include "net/http/Decoding.h"

#include <iconv.h>
#include <strings.h>

#include "base/Encoding.h"
#include "base/Log.h"
#include "base/Trim.h"

namespace veloria::http {

bool IsSame(std::string_view a, std::string_view b) {
  return a.size() == b.size() && strncasecmp(a.data(), b.data(), a.size()) == 0;
}

std::string Unpack(std::string bytes, std::string_view contentEncoding, std::size_t limit) {
  while (!contentEncoding.empty() && !bytes.empty()) {
    // For "deflate, gzip", the first round takes "gzip" and leaves "deflate" for the second.
    // Without a comma the rest becomes empty, which ends the loop.
    const std::size_t comma = contentEncoding.rfind(',');
    const std::string_view coding =
        Trim(comma == std::string_view::npos ? contentEncoding : contentEncoding.substr(comma + 1));
    contentEncoding = contentEncoding.substr(0, comma == std::string_view::npos ? 0 : comma);
    if (IsSame(coding, "gzip")) bytes = Gunzip(bytes, limit);
    if (IsSame(coding, "deflate")) bytes = Inflate(bytes, limit);
  }
  return bytes;
}

std::string DecodeText(std::string bytes, std::string_view contentType) {
  constexpr std::string_view name = "charset=";
  std::string charset;
  while (!contentType.empty()) {
    const std::size_t end = std::min(contentType.find(';'), contentType.size());
    const std::string_view part = Trim(contentType.substr(0, end));
    if (IsSame(part.substr(0, name.size()), name)) charset = Trim(part.substr(name.size()), "\" ");
    // After the last part, `end` equals the size, so `end + 1` must be capped: remove_prefix may
    // not go past the end.
    contentType.remove_prefix(std::min(end + 1, contentType.size()));
  }
  if (bytes.empty() || charset.empty() || IsSame(charset, "utf-8")) return bytes;

  // The name of the character set comes from the server. If it contains a slash, it is refused, because iconv would
  // read the part behind the slash as an option.
  const iconv_t converter =
      charset.find('/') == std::string::npos ? iconv_open("UTF-8", charset.c_str()) : reinterpret_cast<iconv_t>(-1);
  if (converter == reinterpret_cast<iconv_t>(-1)) {
    log::Warning("VelorHttpClient response charset decode failure: unknown charset " + charset);
    return bytes;
  }
  // A character takes at most four bytes in UTF-8. If the room is still too small, iconv fails and
  // the original bytes are returned.
  std::string text(bytes.size() * 4, '\0');
  char* in = bytes.data();
  char* out = text.data();
  std::size_t inLeft = bytes.size();
  std::size_t outLeft = text.size();
  const bool isDecoded = iconv(converter, &in, &inLeft, &out, &outLeft) != static_cast<std::size_t>(-1);
  iconv_close(converter);
  if (!isDecoded) {
    log::Warning("VelorHttpClient response charset decode failure: the body is not in " + charset);
    return bytes;
  }
  // iconv has lowered `outLeft` by what it wrote. One Latin-1 byte "é" reserves 4 bytes and leaves
  // 2, so 2 remain.
  text.resize(text.size() - outLeft);
  return text;
}

}  // namespace veloria::http
