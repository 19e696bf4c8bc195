#pragma once

#include <cstdint>
#include <span>

#include "net/codec/Value.h"

namespace veloria::net {

// The highest number of links at one port of ENet or KCP.
constexpr std::size_t mostPeers = 4000;

enum class EncryptionType : std::uint8_t { None = 0, Aes256 = 1, Xxtea = 2 };

// Writes a message into an enciphered frame. The frame names its cipher and carries its own key, so it hides the
// message only from a casual look. Secrets belong on the transports with TLS.
Bytes WriteFrame(std::span<const std::uint8_t> payload, EncryptionType type);

// Reads the message in a frame. Throws Error if the frame is broken or of an unknown type.
Bytes ReadFrame(std::span<const std::uint8_t> frame, EncryptionType& type);

// Puts messages into frames on links of ENet or KCP. The server chooses the cipher. All clients in a process use that
// of the last frame that one of them could read.
class Framing {
 public:
  enum Side { Client, Server };
  Framing(bool isUsed, Side side) : isUsed_(isUsed), side_(side) {}

  Bytes Wrap(std::span<const std::uint8_t> message) const;
  // Takes a message out of its frame. Throws Error if the frame can't be read.
  Bytes Unwrap(std::span<const std::uint8_t> message) const;

 private:
  bool isUsed_;
  Side side_;
};

}  // namespace veloria::net
