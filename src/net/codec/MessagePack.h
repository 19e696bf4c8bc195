#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "net/codec/Value.h"

namespace veloria::net {

// Writes MessagePack values, each in its shortest form.
class Writer {
 public:
  void Nil() { Byte(0xC0); }
  void Write(bool value) { Byte(value ? 0xC3 : 0xC2); }
  void Write(std::int64_t value);
  void Write(std::uint64_t value);
  void Write(float value);
  void Write(double value);
  void Write(std::string_view text);
  void Write(const Bytes& bytes);
  void Write(const Value& value);
  void ListHeader(std::size_t count);
  void MapHeader(std::size_t count);

  Bytes Take() { return std::move(bytes_); }

 private:
  void Byte(std::uint8_t byte) { bytes_.push_back(byte); }
  void BigEndian(std::uint64_t value, int size);

  Bytes bytes_;
};

// Reads MessagePack values from an untrusted sender. Throws Error if the next value is of another type, is cut off, is
// out of range, or is nested too deeply.
class Reader {
 public:
  explicit Reader(std::span<const std::uint8_t> bytes) : rest_(bytes) {}

  // If the next value is nil, skips it and gives true.
  bool Nil();
  bool Bool();
  std::int64_t Integer(std::int64_t lowest, std::int64_t highest);
  std::string_view Text();
  std::span<const std::uint8_t> Binary();
  Value Any(int depth = 0);
  std::size_t ListHeader();
  std::size_t MapHeader();
  // Skips the next value, including everything nested in it.
  void Skip(int depth = 0);

 private:
  std::uint8_t Peek() const;
  std::uint64_t BigEndian(int size);
  std::span<const std::uint8_t> Take(std::size_t count);
  // Checks how many entries a list or map claims to have, and throws Error if the rest of the message is too short for
  // them.
  std::size_t Counted(std::uint64_t count, std::size_t bytesPerEntry);

  std::span<const std::uint8_t> rest_;
};

}  // namespace veloria::net
