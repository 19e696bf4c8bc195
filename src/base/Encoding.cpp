/*
 * Converts bytes and texts for transport: JSON strings, Base64, gzip and deflate. Both unpacking
 * functions go through Unpack and differ only in the window value, which tells zlib what wrapping
 * to expect. Decoding and unpacking throw Error on bad input and never return a partial result,
 * whereas AppendJsonText replaces what it can't use.
 */
#include "base/Encoding.h"

#include <zlib.h>

#include <algorithm>
#include <array>
#include <cstdint>

#include "base/Error.h"
#include "base/Unicode.h"

namespace veloria {

namespace {

constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
// For zlib, 15 is the largest window, and adding 16 selects the gzip header and trailer.
constexpr int gzipWindow = 15 + 16;

std::string Unpack(std::string_view packed, int window, std::size_t limit) {
  z_stream stream{};
  if (inflateInit2(&stream, window) != Z_OK) throw Error("unpacking can't start");
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
  stream.avail_in = static_cast<uInt>(packed.size());
  std::string bytes;
  std::array<char, 16384> block;
  int result = Z_OK;
  // The limit is checked after each block, so a small input that unpacks to a huge size costs at
  // most one block of 16384 bytes beyond the limit. If the input ends too early, inflate can make
  // no more progress and returns Z_BUF_ERROR, which also ends the loop.
  while (result == Z_OK && bytes.size() <= limit) {
    stream.next_out = reinterpret_cast<Bytef*>(block.data());
    stream.avail_out = static_cast<uInt>(block.size());
    result = inflate(&stream, Z_NO_FLUSH);
    bytes.append(block.data(), block.size() - stream.avail_out);
  }
  // The stream is released before the checks, because they may throw.
  inflateEnd(&stream);
  if (bytes.size() > limit) throw Error("packed data unpack to more than " + std::to_string(limit) + " bytes");
  if (result != Z_STREAM_END) throw Error("packed data are damaged");
  return bytes;
}

bool IsPlainInJson(unsigned char c) { return c >= 0x20 && c < 0x80 && c != '"' && c != '\\'; }

void AppendEscaped(std::string& json, unsigned char c) {
  constexpr std::string_view special = "\"\\\b\f\n\r\t";
  constexpr std::string_view letters = "\"\\bfnrt";
  constexpr std::string_view hex = "0123456789abcdef";
  // Only a byte that doesn't belong to a valid character gets here with such a value, since
  // AppendJsonText skips longer characters.
  if (c >= 0x80) {
    json += "\uFFFD";
  } else if (const std::size_t place = special.find(static_cast<char>(c)); place != std::string_view::npos) {
    json += {'\\', letters[place]};
  } else {
    json += {'\\', 'u', '0', '0', hex[c >> 4], hex[c & 15]};
  }
}

}  // namespace

void AppendJsonText(std::string& json, std::string_view text) {
  const auto findOther = [&](std::size_t from) {
    return static_cast<std::size_t>(std::find_if_not(text.begin() + from, text.end(), IsPlainInJson) - text.begin());
  };
  json += '"';
  // Everything before this position is already in the JSON text. Plain stretches are copied in one
  // piece, when a character to escape or the end is reached.
  std::size_t written = 0;
  for (std::size_t next = 0, at = findOther(0); at < text.size(); at = findOther(next)) {
    next = NextCharacter(text, at);
    if (next > at + 1) continue;  // characters other than ASCII are copied unchanged into the JSON text
    json += text.substr(written, at - written);
    AppendEscaped(json, static_cast<unsigned char>(text[at]));
    written = next;
  }
  json += text.substr(written);
  json += '"';
}

std::string EncodeBase64(std::string_view bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (std::size_t i = 0; i < bytes.size(); i += 3) {
    std::uint32_t group = 0;
    const std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
    for (std::size_t j = 0; j < 3; ++j) {
      group = group << 8 | (j < count ? static_cast<unsigned char>(bytes[i + j]) : 0u);
    }
    // A group of n bytes gives n + 1 digits, and "=" fills the rest. The single byte "M" (0x4D)
    // makes the group 0x4D0000, whose first two digits are 19 and 16, so the text is "TQ==".
    for (std::size_t j = 0; j < 4; ++j) text += j <= count ? digits[group >> (18 - 6 * j) & 63] : '=';
  }
  return text;
}

std::string DecodeBase64(std::string_view text) {
  static const auto values = [] {
    std::array<std::int8_t, 256> table;
    table.fill(-1);
    for (std::size_t i = 0; i < digits.size(); ++i) {
      table[static_cast<unsigned char>(digits[i])] = static_cast<std::int8_t>(i);
    }
    return table;
  }();
  if (text.size() % 4 != 0) throw Error("Base64 text has a length of " + std::to_string(text.size()));
  std::size_t padding = 0;
  while (padding < 2 && padding < text.size() && text[text.size() - 1 - padding] == '=') ++padding;
  std::string bytes;
  bytes.reserve(text.size() / 4 * 3);
  std::uint32_t group = 0;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // Padding counts as zero bits so that the last group is complete. A "=" anywhere else has the
    // value -1 and is refused.
    const int value = i < text.size() - padding ? values[static_cast<unsigned char>(text[i])] : 0;
    if (value < 0) throw Error("Base64 text has a wrong character at " + std::to_string(i));
    group = group << 6 | static_cast<std::uint32_t>(value);
    if (i % 4 == 3) {
      for (int shift = 16; shift >= 0; shift -= 8) bytes += static_cast<char>(group >> shift & 255);
      group = 0;
    }
  }
  // Removes the bytes that came from padding: "TQ==" decodes to "M" and two zero bytes, of which
  // only "M" stays.
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string Gzip(std::string_view bytes) {
  z_stream stream{};
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipWindow, 8, Z_DEFAULT_STRATEGY) != Z_OK) {
    throw Error("gzip can't start");
  }
  // With room for the largest possible result, a single call of deflate can finish the whole
  // stream.
  std::string packed(deflateBound(&stream, bytes.size()), '\0');
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = static_cast<uInt>(bytes.size());
  stream.next_out = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_out = static_cast<uInt>(packed.size());
  const int result = deflate(&stream, Z_FINISH);
  // The size must be read before deflateEnd, while the stream is still in use.
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  if (result != Z_STREAM_END) throw Error("gzip failed");
  return packed;
}

std::string Gunzip(std::string_view packed, std::size_t limit) { return Unpack(packed, gzipWindow, limit); }

std::string Inflate(std::string_view packed, std::size_t limit) {
  // Some senders wrap deflate data in a zlib envelope, and some don't. The envelope begins with two bytes that name the
  // method and carry a checksum.
  const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(packed[i]); };
  // For example, 0x78 0x9C is an envelope: the low four bits of 0x78 are 8, which is Z_DEFLATED,
  // and 0x789C is 30876, or 31 times 996.
  const bool hasEnvelope = packed.size() > 2 && (byte(0) & 15) == Z_DEFLATED && (byte(0) << 8 | byte(1)) % 31 == 0;
  // A negative window tells zlib to expect bare deflate data, without header or checksum.
  return Unpack(packed, hasEnvelope ? MAX_WBITS : -MAX_WBITS, limit);
}

}  // namespace veloria
