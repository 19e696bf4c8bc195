/*
 * Writes and reads values in the MessagePack format, in which a tag byte tells the kind of a value
 * and often its size. Writer picks the shortest form for integers, texts, byte arrays and headers,
 * and appends it to a buffer. Reader walks once through a span of bytes: its methods take bytes
 * from the front of `rest_` and throw Error when the tag doesn't fit or bytes are missing. Any
 * builds a value of whatever kind comes next, and Skip passes over one; both call themselves for
 * nested content.
 */
#include "net/codec/MessagePack.h"

#include <bit>

#include "base/Error.h"

namespace veloria::net {

namespace {

// How deeply lists and maps may be nested in a message. No sensible message needs so many levels, and reading them
// can't overflow the stack.
constexpr int deepestNesting = 100;

// Depth 100 is still accepted, 101 throws.
void CheckDepth(int depth) {
  if (depth > deepestNesting) throw Error("MessagePack: nested too deeply");
}

}  // namespace

// Writes the lowest `size` bytes of the value, highest first: 0x1234 with size 2 gives 0x12, 0x34.
void Writer::BigEndian(std::uint64_t value, int size) {
  for (int shift = (size - 1) * 8; shift >= 0; shift -= 8) Byte(static_cast<std::uint8_t>(value >> shift));
}

void Writer::Write(std::int64_t value) {
  // Numbers from 0 up share the unsigned forms, so 5 is encoded the same way whichever overload is
  // called.
  if (value >= 0) return Write(static_cast<std::uint64_t>(value));
  const auto bits = static_cast<std::uint64_t>(value);
  // From -32 to -1 the low byte is both tag and value: -5 becomes 0xFB.
  if (value >= -32) return Byte(static_cast<std::uint8_t>(bits));
  const int size = value >= INT8_MIN ? 1 : value >= INT16_MIN ? 2 : value >= INT32_MIN ? 4 : 8;
  // The tags for 1, 2, 4 and 8 bytes follow one another, so the exponent of the size selects the
  // tag. -200 needs 2 bytes: 0xD0 + 1 = 0xD1, then 0xFF, 0x38.
  Byte(0xD0 + std::countr_zero(static_cast<unsigned>(size)));
  BigEndian(bits, size);
}

void Writer::Write(std::uint64_t value) {
  if (value < 0x80) return Byte(static_cast<std::uint8_t>(value));
  const int size = value <= UINT8_MAX ? 1 : value <= UINT16_MAX ? 2 : value <= UINT32_MAX ? 4 : 8;
  // 300 needs 2 bytes, so the tag is 0xCC + 1 = 0xCD, followed by 0x01, 0x2C.
  Byte(0xCC + std::countr_zero(static_cast<unsigned>(size)));
  BigEndian(value, size);
}

void Writer::Write(float value) {
  Byte(0xCA);
  BigEndian(std::bit_cast<std::uint32_t>(value), 4);
}

void Writer::Write(double value) {
  Byte(0xCB);
  BigEndian(std::bit_cast<std::uint64_t>(value), 8);
}

void Writer::Write(std::string_view text) {
  const std::size_t size = text.size();
  // Up to 31 bytes the length fits into the tag: 5 bytes give 0xA5. A text of 40 bytes gets 0xD9,
  // then 0x28.
  if (size < 32) {
    Byte(static_cast<std::uint8_t>(0xA0 | size));
  } else {
    const int width = size <= UINT8_MAX ? 1 : size <= UINT16_MAX ? 2 : 4;
    Byte(0xD9 + std::countr_zero(static_cast<unsigned>(width)));
    BigEndian(size, width);
  }
  bytes_.insert(bytes_.end(), text.begin(), text.end());
}

void Writer::Write(const Bytes& bytes) {
  // Byte arrays have no form with the length in the tag, so even an empty one takes two bytes:
  // 0xC4, 0x00.
  const int width = bytes.size() <= UINT8_MAX ? 1 : bytes.size() <= UINT16_MAX ? 2 : 4;
  Byte(0xC4 + std::countr_zero(static_cast<unsigned>(width)));
  BigEndian(bytes.size(), width);
  bytes_.insert(bytes_.end(), bytes.begin(), bytes.end());
}

// The caller must write exactly `count` values afterwards; nothing here checks it. 20 entries give
// 0xDC, 0x00, 0x14.
void Writer::ListHeader(std::size_t count) {
  if (count < 16) return Byte(static_cast<std::uint8_t>(0x90 | count));
  Byte(count <= UINT16_MAX ? 0xDC : 0xDD);
  BigEndian(count, count <= UINT16_MAX ? 2 : 4);
}

// Counts pairs, so twice as many values must follow.
void Writer::MapHeader(std::size_t count) {
  if (count < 16) return Byte(static_cast<std::uint8_t>(0x80 | count));
  Byte(count <= UINT16_MAX ? 0xDE : 0xDF);
  BigEndian(count, count <= UINT16_MAX ? 2 : 4);
}

void Writer::Write(const Value& value) {
  std::visit(
      [this](const auto& content) {
        using Kind = std::decay_t<decltype(content)>;
        if constexpr (std::is_same_v<Kind, std::monostate>) {
          Nil();
        } else if constexpr (std::is_same_v<Kind, Value::List>) {
          ListHeader(content.size());
          for (const Value& entry : content) Write(entry);
        } else if constexpr (std::is_same_v<Kind, Value::Map>) {
          MapHeader(content.size());
          // Pairs are written in their stored order, and a key may be any kind of value.
          for (const auto& [key, entry] : content) {
            Write(key);
            Write(entry);
          }
        } else if constexpr (std::is_same_v<Kind, std::string>) {
          Write(std::string_view(content));
        } else {
          Write(content);
        }
      },
      value.kind);
}

// Looks at the next byte without consuming it.
std::uint8_t Reader::Peek() const {
  if (rest_.empty()) throw Error("MessagePack: cut off");
  return rest_.front();
}

// The result points into the input, so it is valid only as long as those bytes. The length is
// checked first, so a failed call consumes nothing.
std::span<const std::uint8_t> Reader::Take(std::size_t count) {
  if (count > rest_.size()) throw Error("MessagePack: cut off");
  const auto taken = rest_.first(count);
  rest_ = rest_.subspan(count);
  return taken;
}

std::uint64_t Reader::BigEndian(int size) {
  std::uint64_t value = 0;
  for (const std::uint8_t byte : Take(size)) value = value << 8 | byte;
  return value;
}

// Refuses a count that the remaining bytes can't hold, before a caller loops over it. An entry
// takes at least one byte and a pair two: with 10 bytes left, a map may have 5 pairs, not 6.
// Dividing avoids the overflow that multiplying the count could cause.
std::size_t Reader::Counted(std::uint64_t count, std::size_t bytesPerEntry) {
  if (count > rest_.size() / bytesPerEntry) throw Error("MessagePack: cut off");
  return count;
}

// Consumes the byte only if it is nil, so callers can test for nil first and then read the value
// normally.
bool Reader::Nil() {
  if (Peek() != 0xC0) return false;
  Take(1);
  return true;
}

bool Reader::Bool() {
  const std::uint8_t tag = Take(1).front();
  if (tag != 0xC2 && tag != 0xC3) throw Error("MessagePack: no boolean");
  return tag == 0xC3;
}

std::int64_t Reader::Integer(std::int64_t lowest, std::int64_t highest) {
  const std::uint8_t tag = Take(1).front();
  std::int64_t value = 0;
  if (tag < 0x80 || tag >= 0xE0) {
    // The tag is the number itself: 0x05 gives 5, and 0xFB read as a signed byte gives -5.
    value = static_cast<std::int8_t>(tag);
  } else if (tag >= 0xCC && tag <= 0xCF) {
    const std::uint64_t bits = BigEndian(1 << (tag - 0xCC));
    if (bits > INT64_MAX) throw Error("MessagePack: integer out of range");
    value = static_cast<std::int64_t>(bits);
  } else if (tag >= 0xD0 && tag <= 0xD3) {
    const int size = 1 << (tag - 0xD0);
    const int unused = 64 - size * 8;
    // Moves the sign bit to the top and back to extend it: 0xFF38 from 2 bytes is shifted by 48
    // both ways and becomes -200.
    value = static_cast<std::int64_t>(BigEndian(size) << unused) >> unused;
  } else {
    throw Error("MessagePack: no integer");
  }
  // The caller passes the limits of its target type, so 300 for an 8-bit field is an error instead
  // of being cut down.
  if (value < lowest || value > highest) throw Error("MessagePack: integer out of range");
  return value;
}

// Returns a view into the input, without a copy. Whoever keeps the text longer than the input must
// copy it.
std::string_view Reader::Text() {
  const std::uint8_t tag = Take(1).front();
  std::size_t size = 0;
  if ((tag & 0xE0) == 0xA0) {
    size = tag & 0x1F;
  } else if (tag >= 0xD9 && tag <= 0xDB) {
    size = BigEndian(1 << (tag - 0xD9));
  } else {
    throw Error("MessagePack: no text");
  }
  const auto bytes = Take(size);
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

std::span<const std::uint8_t> Reader::Binary() {
  const std::uint8_t tag = Peek();
  if (tag < 0xC4 || tag > 0xC6) throw Error("MessagePack: no bytes");
  Take(1);
  return Take(BigEndian(1 << (tag - 0xC4)));
}

std::size_t Reader::ListHeader() {
  const std::uint8_t tag = Take(1).front();
  if ((tag & 0xF0) == 0x90) return Counted(tag & 0x0F, 1);
  if (tag != 0xDC && tag != 0xDD) throw Error("MessagePack: no list");
  return Counted(BigEndian(tag == 0xDC ? 2 : 4), 1);
}

std::size_t Reader::MapHeader() {
  const std::uint8_t tag = Take(1).front();
  if ((tag & 0xF0) == 0x80) return Counted(tag & 0x0F, 2);
  if (tag != 0xDE && tag != 0xDF) throw Error("MessagePack: no map");
  return Counted(BigEndian(tag == 0xDE ? 2 : 4), 2);
}

Value Reader::Any(int depth) {
  CheckDepth(depth);
  const std::uint8_t tag = Peek();
  // Nil consumes its byte, while for other kinds the tag stays in place, because the methods
  // called below read it again.
  if (Nil()) return {};
  if (tag == 0xC2 || tag == 0xC3) return Bool();
  if ((tag & 0xE0) == 0xA0 || (tag >= 0xD9 && tag <= 0xDB)) return std::string(Text());
  if (tag >= 0xC4 && tag <= 0xC6) {
    const auto bytes = Binary();
    return Bytes(bytes.begin(), bytes.end());
  }
  if (tag == 0xCA || tag == 0xCB) {
    Take(1);
    if (tag == 0xCA) return std::bit_cast<float>(static_cast<std::uint32_t>(BigEndian(4)));
    return std::bit_cast<double>(BigEndian(8));
  }
  // Read here as unsigned, because Integer refuses values above INT64_MAX.
  if (tag == 0xCF) {
    Take(1);
    return BigEndian(8);
  }
  if ((tag & 0xF0) == 0x90 || tag == 0xDC || tag == 0xDD) {
    Value::List list;
    for (std::size_t count = ListHeader(); count > 0; --count) list.push_back(Any(depth + 1));
    return list;
  }
  if ((tag & 0xF0) == 0x80 || tag == 0xDE || tag == 0xDF) {
    Value::Map map;
    for (std::size_t count = MapHeader(); count > 0; --count) {
      // The key is read in a statement of its own, because the order in which the arguments of one
      // call are evaluated isn't fixed.
      Value key = Any(depth + 1);
      map.emplace_back(std::move(key), Any(depth + 1));
    }
    return map;
  }
  // Tags of no kind above end here too. Integer throws for them, so extension values can be
  // skipped but not read.
  return Integer(INT64_MIN, INT64_MAX);
}

void Reader::Skip(int depth) {
  CheckDepth(depth);
  const std::uint8_t tag = Peek();
  if ((tag & 0xF0) == 0x90 || tag == 0xDC || tag == 0xDD) {
    for (std::size_t count = ListHeader(); count > 0; --count) Skip(depth + 1);
  } else if ((tag & 0xF0) == 0x80 || tag == 0xDE || tag == 0xDF) {
    // Keys and values are skipped alike, so 3 pairs make 6 values.
    for (std::size_t count = MapHeader() * 2; count > 0; --count) Skip(depth + 1);
  } else if ((tag & 0xE0) == 0xA0 || (tag >= 0xD9 && tag <= 0xDB)) {
    Text();
  } else if (tag >= 0xC4 && tag <= 0xC6) {
    Binary();
  } else if (tag >= 0xC7 && tag <= 0xC9) {
    // Skips a value of a MessagePack extension type: a tag, the length, the type, and the content.
    Take(1);
    const std::uint64_t size = BigEndian(1 << (tag - 0xC7));
    Take(1);
    Take(size);
  } else if (tag >= 0xD4 && tag <= 0xD8) {
    // MessagePack's extension values with the tags 0xD4 to 0xD8 contain no length, because it follows from the tag.
    Take(2 + (std::size_t{1} << (tag - 0xD4)));
  } else if (tag == 0xC1) {
    throw Error("MessagePack: a byte that is never used");
  } else if (tag >= 0xCA && tag <= 0xD3) {
    // The content sizes for the tags 0xCA to 0xD3, in order: 0xCD has index 3, so 2 bytes follow,
    // and 3 are taken with the tag.
    constexpr std::size_t sizes[] = {4, 8, 1, 2, 4, 8, 1, 2, 4, 8};
    Take(1 + sizes[tag - 0xCA]);
  } else {
    // What remains takes a single byte: nil, the booleans and the small integers.
    Take(1);
  }
}

}  // namespace veloria::net
