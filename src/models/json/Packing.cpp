/*
 * Packs a text into Base64 and unpacks it again, with size limits in both directions. The length
 * in front is only a claim, so unpacking checks it against the limit first, passes the same limit
 * to `Gunzip`, and then compares the claim with the real text.
 */
#include "models/json/Packing.h"

#include "base/Encoding.h"
#include "base/Error.h"

namespace veloria::models {

std::string Compress(std::string_view text) {
  if (text.size() > longestPackedText) throw Error("a text of " + std::to_string(text.size()) + " bytes is too long");
  std::string bytes;
  // A length of 300 gives the bytes 44, 1, 0, 0.
  for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(text.size() >> shift & 255);
  return EncodeBase64(bytes + Gzip(text));
}

std::string Decompress(std::string_view packed, std::size_t longest) {
  const std::string bytes = DecodeBase64(packed);
  if (bytes.size() < 4) throw Error("the packed value has no length");
  std::size_t length = 0;
  // Without the cast, a byte from 128 up could be negative and would set all higher bits of the
  // length.
  for (int i = 3; i >= 0; --i) length = length << 8 | static_cast<unsigned char>(bytes[i]);
  if (length > longest) throw Error("a packed length of " + std::to_string(length) + " bytes is too long");
  std::string text = Gunzip(std::string_view(bytes).substr(4), longest);
  if (text.size() < length) throw Error("the packed text is shorter than its length says");
  text.resize(length);
  return text;
}

}  // namespace veloria::models
