#pragma once

#include <array>
#include <limits>
#include <map>
#include <optional>
#include <string>
#include <type_traits>

#include "base/Error.h"
#include "net/codec/MessagePack.h"

// Lists the fields of a network packet, in the order of their keys. Packets are written and read by this list. `Fields`
// calls the function `take` with all fields as its arguments, because this compiles much faster than a tuple.
#define NET_FIELDS(...)          \
  using PacketFields = void;     \
  template <typename Take>       \
  auto Fields(Take take) {       \
    return take(__VA_ARGS__);    \
  }                              \
  template <typename Take>       \
  auto Fields(Take take) const { \
    return take(__VA_ARGS__);    \
  }

namespace veloria::net {

// Types for fields that may be absent from a network packet. The server distinguishes between an absent list and an
// empty one.
using Text = std::optional<std::string>;
using TextList = std::optional<std::vector<std::string>>;
using TextMap = std::optional<std::map<std::string, std::string>>;

template <typename T>
concept PacketType = requires { typename T::PacketFields; };

namespace codec {

template <typename T>
inline constexpr bool isOptional = false;
template <typename T>
inline constexpr bool isOptional<std::optional<T>> = true;
template <typename T>
inline constexpr bool isList = false;
template <typename T>
inline constexpr bool isList<std::vector<T>> = !std::is_same_v<std::vector<T>, Bytes>;
template <typename T>
inline constexpr bool isMap = false;
template <typename T>
inline constexpr bool isMap<std::map<std::string, T>> = true;

// The key that stands before a field in an encoded packet. It is the field's position, counted from 0, unless the
// packet has a list of keys.
template <typename Packet>
constexpr int KeyOf(std::size_t field) {
  if constexpr (requires { Packet::keys; }) {
    return Packet::keys[field];
  } else {
    return static_cast<int>(field);
  }
}

// Converts a key to the number of a field. Gives -1 if the key isn't a number in its shortest form: "01" doesn't count
// as 1.
constexpr int NumberOf(std::string_view key) {
  const auto digit = [&](std::size_t at) { return key[at] >= '0' && key[at] <= '9' ? key[at] - '0' : -100; };
  if (key.size() == 1) return digit(0) < 0 ? -1 : digit(0);
  if (key.size() != 2 || key[0] == '0') return -1;
  const int number = digit(0) * 10 + digit(1);
  return number < 10 ? -1 : number;
}

void WriteKey(Writer& out, int number);

template <typename T>
void Write(Writer& out, const T& value) {
  if constexpr (isOptional<T>) {
    value ? Write(out, *value) : out.Nil();
  } else if constexpr (isList<T>) {
    out.ListHeader(value.size());
    for (const auto& entry : value) Write(out, entry);
  } else if constexpr (isMap<T>) {
    out.MapHeader(value.size());
    for (const auto& [key, entry] : value) {
      out.Write(std::string_view(key));
      Write(out, entry);
    }
  } else if constexpr (PacketType<T>) {
    value.Fields([&](const auto&... field) {
      if constexpr (sizeof...(field) == 0) {
        // A packet without any fields is encoded as an empty list instead of an empty map, because the other programs
        // that use this protocol do the same.
        out.ListHeader(0);
      } else {
        out.MapHeader(sizeof...(field));
        std::size_t at = 0;
        ((WriteKey(out, KeyOf<T>(at++)), Write(out, field)), ...);
      }
    });
  } else if constexpr (std::is_same_v<T, std::string>) {
    out.Write(std::string_view(value));
  } else if constexpr (std::is_enum_v<T> || (std::is_integral_v<T> && !std::is_same_v<T, bool>)) {
    out.Write(static_cast<std::int64_t>(value));
  } else {
    out.Write(value);
  }
}

// Decodes a value. A missing text, list or map (nil) is read as an empty one. Throws Error if a number is missing.
template <typename T>
void Read(Reader& in, T& value) {
  if constexpr (std::is_same_v<T, Value>) {
    value = in.Any();
  } else if (in.Nil()) {
    if constexpr (!isOptional<T> && (std::is_arithmetic_v<T> || std::is_enum_v<T>)) {
      throw Error("MessagePack: nil where a number belongs");
    }
    value = T();
  } else if constexpr (isOptional<T>) {
    Read(in, value.emplace());
  } else if constexpr (isList<T>) {
    value.clear();
    for (std::size_t count = in.ListHeader(); count > 0; --count) Read(in, value.emplace_back());
  } else if constexpr (isMap<T>) {
    value.clear();
    for (std::size_t count = in.MapHeader(); count > 0; --count) {
      std::string key(in.Text());
      auto& entry = value[std::move(key)];
      entry = {};
      Read(in, entry);
    }
  } else if constexpr (PacketType<T>) {
    value.Fields([&](auto&... field) {
      if constexpr (sizeof...(field) == 0) {
        in.Skip();
      } else {
        for (std::size_t count = in.MapHeader(); count > 0; --count) {
          const int key = NumberOf(in.Text());
          std::size_t at = 0;
          const bool known = ((KeyOf<T>(at++) == key && (Read(in, field), true)) || ...);
          if (!known) in.Skip();
        }
      }
    });
  } else if constexpr (std::is_same_v<T, std::string>) {
    value = in.Text();
  } else if constexpr (std::is_same_v<T, Bytes>) {
    const auto bytes = in.Binary();
    value.assign(bytes.begin(), bytes.end());
  } else if constexpr (std::is_same_v<T, bool>) {
    value = in.Bool();
  } else if constexpr (std::is_enum_v<T>) {
    using Number = std::underlying_type_t<T>;
    value = static_cast<T>(in.Integer(std::numeric_limits<Number>::min(), std::numeric_limits<Number>::max()));
  } else {
    value = static_cast<T>(in.Integer(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  }
}

}  // namespace codec

// Converts a packet to the bytes that are sent over the network.
template <PacketType Packet>
Bytes Encode(const Packet& packet) {
  Writer out;
  codec::Write(out, packet);
  return out.Take();
}

// Converts received bytes to a packet. Gives nothing if they hold nil or can't be read; `error` then tells why.
template <PacketType Packet>
std::optional<Packet> Decode(std::span<const std::uint8_t> bytes, std::string* error = nullptr) {
  try {
    Reader in(bytes);
    std::optional<Packet> packet;
    codec::Read(in, packet);
    return packet;
  } catch (const Error& reason) {
    if (error) *error = reason.what();
    return std::nullopt;
  }
}

}  // namespace veloria::net
